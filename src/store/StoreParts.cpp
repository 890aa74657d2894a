/*
 * Holds what the screens of the store and of the rewards have in common: counters of what the
 * player owns, builders for rows, views and tiles, and helpers for offers and pictures. The
 * counters are made first and filled when their page is enabled, then again with each piece of
 * news about the user.
 */
#include "store/StoreParts.h"

#include "engine/system/Storage.h"
#include "shell/MainApplication.h"

namespace carrom {

void Balances::addCounters(Object& page, bool withChips) {
  constexpr float kDiamonds = 92;
  // The chips stand 100 further left than the diamonds: their width of 92 and a gap of 8.
  if (withChips)
    MyChips = counter(page, "Chips", at(kTopRight, {108, 36}, {-kMargin - kDiamonds - 8, -19}), "chip", "..");
  MyDiamonds = counter(page, "Diamonds", at(kTopRight, {kDiamonds, 36}, {-kMargin, -19}), "diamond", "..");
}

void Balances::onEnable() {
  if (const auto shell = MainApplication::mApp)
    news_ += shell->onUpdateUserInMainApplicationRecieved.listen(
        [this] { HandleUpdateUserInMainApplicationRecieved(); });
  // The listener hears only of later changes, so the present values are shown at once.
  HandleUpdateUserInMainApplicationRecieved();
}

void Balances::HandleUpdateUserInMainApplicationRecieved() {
  const auto shell = MainApplication::mApp;
  if (!shell || !shell->m_currentUser) return;
  if (MyChips) showChips(*MyChips, shell->m_currentUser->Money());
  if (MyDiamonds) MyDiamonds->text = std::to_string(shell->m_currentUser->gems());
}

Object& hiddenRow(Object& parent, std::string name, const Place& place, const Object::Builder& rowTemplate) {
  Object& row = group(parent, std::move(name), place);
  // Hidden before the template runs: a PassingRow that is disabled after it was added would
  // destroy its own object.
  row.setActive(false);
  rowTemplate(row);
  return row;
}

ScrollView& sidewaysView(Object& parent) {
  ScrollView& view = list(parent, "View", filling());
  view.horizontal = true;
  view.vertical = false;
  view.object().rect()->movePivot(kLeft);
  view.content->rect()->place(kLeft, {0, 0});
  return view;
}

Picture& tileGround(Object& tile, std::string name, const Place& place, Colour light) {
  Picture& made = shape(tile, std::move(name), place, glm::mix(kPanel, light, 0.3f), kDialogCorner);
  made.colourBelow = kPanel;
  made.edgeColour = faded(kGold, 0.35f);
  return made;
}

void celebrate(const Object& source) {
  Object& party = Canvas::create("Party", 1);
  confetti(party, "Confetti");
  Particles& sparks = confetti(party, "Sparks", at(kCentre, vec2(40)));
  // The position is taken once, and the party has its own canvas, so it goes on when the source is
  // hidden or destroyed.
  sparks.object().setPosition(source.position());
  sparks.count = 70;
  sparks.lifetime = 1;
  sparks.during = 0.05f;
  sparks.spread = 360;
  sparks.speed = 340;
  party.destroyLater(3.5f);
}

std::vector<Offer> offersOf(const Handles<InAppProductInfo>& products,
                            const std::vector<ProductDetails>& known) {
  std::vector<Offer> offers;
  // The outer loop sets the order. A product without a match in the known details gives no offer.
  for (const auto& product : products)
    for (const ProductDetails& details : known)
      if (!product->IfGiftStorePurchase && details.productId == product->productId_)
        offers.push_back({product, details});
  return offers;
}

bool isKeptFromItsAddress(const ImageSource& source) {
  // The sidecar differs in its extension only, as Gold.txt beside Gold.png. Without a file the
  // answer is false.
  return source.file && readFile(std::filesystem::path(*source.file).replace_extension(".txt")) == source.url;
}

void showBytes(const std::string& bytes, Picture& widget) {
  if (const auto texture = Texture::fromBytes(bytes)) widget.texture = texture;
}

}  // namespace carrom
