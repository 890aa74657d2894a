/*
 * Builds the two forms of the lobby, online and on one device, from one table of three cards.
 * buildRules makes the common header, back arrow, cards and footer, and registers each moving part
 * as a slide with its start and end marks; the two builders add their own footers and, last of
 * all, the cover. The screen component animates these slides and fills the texts later, so the
 * layout only has to hand it the references. A widget that a form leaves unset is skipped there.
 */
#include "shell/lobby/MultiPLayerScreen.h"
#include "shell/lobby/PromotionScreen.h"
#include "shell/navigation/Tap.h"

namespace carrom {
namespace {

using Screen = MultiPLayerScreen;

constexpr float kWidest = 760, kGap = 12, kFooterHeight = 76;

// One of the three ways to play, shown by a scene on a part of the board.
struct Card {
  // Where points is set, the piece gets a tag with that number from the rule set; null means no
  // tag.
  struct Piece {
    PieceLook look;
    vec2 place;  // from the middle of the scene
    int RuleSet::*points = nullptr;
  };
  // Pointers to members let one row say which slide of the screen it fills and which handler its
  // button calls.
  Screen::Slide Screen::*slide;
  void (Screen::*play)();
  // Becomes the name of the bet button's object, by which GoToBetScreen tells the rules. Changing
  // it here alone breaks that choice.
  const char* betButton;
  // Left, top or bottom, width and height as fractions: 0.29 with a width of 0.42 is centred on
  // 0.5, and 0.79 with 0.21 reaches the edge at 1.
  vec4 part;  // of the board's picture
  std::vector<Piece> pieces;
};

// In the order of the rule sets.
const Card kCards[] = {
    {&Screen::LeftGameObj,
     &Screen::OnPlayWithBlackAndWhiteClicked,
     "PlayBlackAndWhite",
     {0.29f, 0.56f, 0.42f, 0.28f},
     {{PieceLook::WHITE, {-54, 6}},
      {PieceLook::WHITE, {-21, 14}},
      {PieceLook::WHITE, {-31, -19}},
      {PieceLook::BLACK, {54, -10}},
      {PieceLook::BLACK, {21, -18}},
      {PieceLook::BLACK, {31, 15}}}},
    {&Screen::CenterGameObj,
     &Screen::OnPlayWithFreeStyleClicked,
     "PlayFreestyle",
     {0.29f, 0.3f, 0.42f, 0.4f},
     {{PieceLook::BLACK, {-52, 6}, &RuleSet::black},
      {PieceLook::QUEEN, {0, 0}, &RuleSet::queen},
      {PieceLook::WHITE, {52, 6}, &RuleSet::white}}},
    {&Screen::RightGameObj,
     &Screen::OnPlayWithPotTheQueenClicked,
     "PlayPotTheQueen",
     {0.79f, 0.855f, 0.21f, 0.145f},
     {{PieceLook::QUEEN, {-17, -20}}, {PieceLook::STRIKER, {-60, -34}}}},
};

// An object that only marks a place.
Ref<Object> mark(Object& parent, const Place& place, vec2 aside = {0, 0}) {
  Object& made = group(parent, "Mark", place);
  made.rect()->anchoredPosition += aside;
  // A mark may be inactive, for only its local position is read.
  made.setActive(false);
  return made;
}

// The part is built at its final place, and both marks get the same parent, so their local
// positions can be compared. The start mark is the final place moved by aside.
Screen::Slide slideFrom(Object& parent, const char* name, const Place& place, vec2 aside) {
  return {group(parent, name, place), mark(parent, place, aside), mark(parent, place)};
}

Object& addScene(Object& card, const Card& row, const RuleSet& rules, float height) {
  Picture& wood = picture(card, "Scene", acrossTop(height, 8, 8), "board");
  wood.part = row.part;
  wood.fit = Picture::Fit::kCover;
  wood.corner = kPanelCorner;
  for (const auto& [look, place, points] : row.pieces) {
    // The striker is drawn larger than the other pieces, 42 against 34.
    Object& coin =
        piece(wood.object(), at(kCentre, vec2(look == PieceLook::STRIKER ? 42 : 34), place), look).object();
    if (!points) continue;
    Picture& tag = shape(coin, "Points", at(kBottom, {38, 19}, {0, -23}), kPanel, Picture::kRoundEnds);
    // The number comes from the rule set itself, so the tag can't differ from the rules: a value
    // of 5 reads "+5".
    label(tag.object(), "Label", filling(), "+" + std::to_string(rules.*points), kCaptionType);
  }
  return wood.object();
}

// The index picks the row of kCards, the rule set and the third of the width, so both lists have
// to keep the same order. ruleSets.at throws if there is no such set.
void addCard(Object& cards, Screen& screen, int index, bool withBets) {
  const Card& row = kCards[index];
  const RuleSet& rules = ruleSets.at(static_cast<std::size_t>(index));
  const std::string name = titleOf(rules);
  const Place place = share(index, 3, kGap);
  Object& card = panel(cards, name, place, kDialogCorner);
  // The slide already moves the card, so the panel's own entrance gets no way to travel.
  card.get<Entrance>()->way = vec2(0);
  card.moveToFirst();  // it comes out from behind the one before
  // The first card starts 200 to the left of its place; the second starts from the first one's
  // place, and the third from the second's.
  screen.*row.slide = {card,
                       index == 0 ? mark(cards, place, {-200, 0}) : mark(cards, share(index - 1, 3, kGap)),
                       mark(cards, place)};

  // The scene gives up 42 of its height to make room for the bet button. The texts hang from this
  // number: the name begins at 139 with bets and at 181 without.
  const float sceneHeight = withBets ? 122 : 164;
  Object& scene = addScene(card, row, rules, sceneHeight);
  label(card, "Name", acrossTop(26, sceneHeight + 17, 10), name, {20, Weight::kHeavy});
  paragraph(card, "About", acrossTop(38, sceneHeight + 44, 14), goalOf(rules),
            {12.5f, Weight::kNormal, kPale});
  const Place playPlace = acrossBottom(45, withBets ? 64 : 20, 16);
  // The middle card's button is made by playButton, the others by button.
  on((index == 1 ? playButton : button)(card, "Play " + name, playPlace, "PLAY").clicked, screen, row.play);
  if (!withBets) return;

  screen.defaultBets.emplace_back(counter(scene, "DefaultBet", at(kTopLeft, {88, 24}, {6, -6}), "chip", ""));
  screen.defaultBets.back()->size = 12;
  Button& bet = quietButton(card, row.betButton, acrossBottom(kTouch, 11, 16), "Choose a bet");
  // Both captured names are references, so the listener reaches the screen and the button
  // themselves, which outlive this call.
  screen.subscriptions += bet.clicked.listen([&] { screen.GoToBetScreen(bet.object()); });
}

Screen& buildRules(Object& panel, const char* title, const char* line, bool withBets) {
  auto& screen = panel.add<Screen>();
  ground(panel);
  // The header waits its own height above its place, and the footer below waits its own height
  // beneath, so both start just outside.
  screen.TopHeader = slideFrom(panel, "Header", acrossTop(kHeaderHeight), {0, kHeaderHeight});
  heading(*screen.TopHeader.part, title, line);
  Button& back = backArrow(panel);
  on(back.clicked, screen, &Screen::BackPressed);
  screen.backButton = back.object();
  // It grows in to a scale of 1, and is then as large as on every other screen.
  for (Object* part : {&back.object(), &*back.object().child("Icon")})
    part->rect()->sizeDelta *= back.object().localScale().x;
  // Only after the loop, which still reads the old scale. With 0.8, a size of 50 has become 40,
  // and a scale of 1 now shows it just as large. growIn ends at 1, so another scale here would be
  // lost.
  back.object().setLocalScale(1);

  Object& cards = column(panel, "Cards", kWidest, kFooterHeight, kHeaderHeight + 2);
  for (int i = 0; i < 3; ++i) addCard(cards, screen, i, withBets);
  screen.BottomFooter = slideFrom(column(panel, "Below", kWidest, 0, 0), "Footer",
                                  acrossBottom(kFooterHeight), {0, -kFooterHeight});
  return screen;
}

// Called last by both builders, so that the cover lies over everything else. Its listener still
// calls tapped(), which answers a touch during the entrance.
void addCover(Object& panel, Screen& screen) {
  screen.cover = group(panel, "Cover");
  screen.subscriptions += screen.cover->add<Touchable>().clicked.listen([] { tapped(); });
}

// Shows a button while the service has games to promote, which it may tell after the lobby was built.
class WhilePromoting : public Component {
 public:
  explicit WhilePromoting(Object& button) : button_(button) {}

 private:
  // Asked at once as well as in each frame, so the button doesn't show an old state when the lobby
  // opens.
  void onEnable() override { onFrame(); }
  void onFrame() override { button_->setActive(hasPromotions()); }

  Ref<Object> button_;
};

}  // namespace

void buildLocalSelection(Object& panel) {
  // No chips or player widgets are set in this form, so the screen's updates of money and user
  // pass over them.
  Screen& screen = buildRules(panel, "Two players", "Choose the rules", false);
  Object& hint =
      shape(screen.BottomFooter.part, "Hint", at(kCentre, {372, 36}), kWell, Picture::kRoundEnds).object();
  icon(hint, "Icon", at(kLeft, {20, 20}, {16, 0}), "friends", kGold);
  label(hint, "Text", filling(40, 0, 14, 0), "Take turns on this device. No chips are at stake.", kPaleType);
  addCover(panel, screen);
}

void buildMultiplayerLobby(Object& panel) {
  Screen& screen = buildRules(panel, "Play online", "The winner takes both bets", true);
  screen.PlayerChips = chipsCounter(*screen.TopHeader.part);
  Object& footer = *screen.BottomFooter.part;
  // playerCard stores its picture and texts in the screen, which is a UserWidgets, and
  // updateUserInfo then fills them.
  on(playerCard(footer, at(kLeft, {196, 52}), screen).clicked, screen, &Screen::OnPlayerProfileClicked);

  float x = 0;
  // Places buttons from the right edge leftwards. exchange gives the old x for this button and
  // moves x on by its width and a gap of 8: after one of 104 the next stands 112 further left. The
  // order of the calls is therefore the order on the screen.
  const auto next = [&](float width) {
    return at(kRight, {width, kTouch}, {std::exchange(x, x - width - 8), 0});
  };
  const auto bound = [&](Button& button, void (Screen::*act)()) -> Object& {
    on(button.clicked, screen, act);
    return button.object();
  };
  screen.ShopButton =
      bound(roundButton(footer, "Store", next(kTouch), "store"), &Screen::OnStoreButtonClicked);
  screen.LeaderBoardButton =
      bound(roundButton(footer, "Ranks", next(kTouch), "trophy"), &Screen::OnLeaderBoardButtonClicked);
  bound(iconButton(footer, "Nearby", next(104), "search", "Nearby"), &Screen::OnNearbyClicked);
  bound(iconButton(footer, "Friends", next(104), "friends", "Friends"), &Screen::OnPlayWithFriendsClicked);
  // Placed last, at the left end of the row, so hiding it leaves no gap between the others.
  Object& gift = bound(roundButton(footer, "MoreGames", next(kTouch), "gift"), &Screen::onPromotionClick);
  // It sits on the footer and not on the button: a component on a switched-off button would get no
  // frames and could never show it again.
  footer.add<WhilePromoting>(gift);
  addCover(panel, screen);
}

}  // namespace carrom
