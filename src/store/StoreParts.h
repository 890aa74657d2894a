#pragma once

#include "platform/Inventory.h"
#include "records/StoreRecords.h"
#include "ui/ImageCache.h"
#include "ui/Looks.h"

// What the screens of the store and of the rewards share.
namespace carrom {

// A script whose header shows what the player owns, and follows it while it runs.
class Balances : public Component {
 public:
  Ref<Text> MyChips, MyDiamonds;  // either may be none

  void addCounters(Object& page, bool withChips = true);  // in the upper right corner
  void HandleUpdateUserInMainApplicationRecieved();

 protected:
  void onEnable() override;
  void onDisable() override { news_.end(); }

 private:
  Subscriptions news_;
};

// A row or tile that lasts as long as it is shown: its list builds new ones each time.
class PassingRow : public Component {
 protected:
  void onDisable() override { object().destroy(); }
};

// Plays an object's tween of that kind from its beginning; adds it when there is none.
template <class T>
void playAnew(Object& object, decltype(T::from) from, decltype(T::from) to, float seconds) {
  T& tween = object.getOrAdd<T>();
  tween.from = from;
  tween.to = to;
  tween.duration = seconds;
  tween.restart();
}

// A new, hidden child that a template fills.
Object& hiddenRow(Object& parent, std::string name, const Place& place, const Object::Builder& rowTemplate);

// A view that scrolls sideways and fills the parent. Its pivot is at its left edge, as is that of its
// content.
ScrollView& sidewaysView(Object& parent);

// The ground of a tile that is lit in a colour.
Picture& tileGround(Object& tile, std::string name, const Place& place, Colour light);

// Sparks from an object, and paper from above: over everything, also over the dialog that tells of a reward.
void celebrate(const Object& source);

// A product of the service that the device's store has a price for.
struct Offer {
  Handle<InAppProductInfo> product;
  ProductDetails details;
};
// In the service's order, without those of the gift store.
std::vector<Offer> offersOf(const Handles<InAppProductInfo>& products,
                            const std::vector<ProductDetails>& known);

bool isKeptFromItsAddress(const ImageSource& source);       // its sidecar names the address
void showBytes(const std::string& bytes, Picture& widget);  // nothing for what is no picture

}  // namespace carrom
