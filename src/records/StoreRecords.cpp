/*
 * Fills the store's records from the texts of the service and keeps their lists free of
 * duplicates. Words for category and shape go through two tables, and the stats through
 * readStat(), which splits one text into two numbers.
 */
#include "records/StoreRecords.h"

#include <algorithm>

#include "base/Text.h"
#include "base/Words.h"

namespace carrom {
namespace {

const Words<Category> categoryWords = {
    {"striker", Category::Striker}, {"hands", Category::Hand}, {"toys", Category::Toy}};
const Words<Shape> shapeWords = {{"circle", Shape::Circular}, {"square", Shape::Square}};

// Compares handles, so only the very same object counts as a duplicate, not one with equal
// content.
template <class T>
bool addOnce(Handles<T>& all, Handle<T> one) {
  if (!one || std::find(all.begin(), all.end(), one) != all.end()) return false;
  all.push_back(std::move(one));
  return true;
}

void readStat(std::string_view text, Property<float>& now, Property<float>& most) {
  now = VirtualStoreItem::GetStartValue(text);
  most = VirtualStoreItem::GetEndValue(text);
}

}  // namespace

// "35/100" gives 35 here and 100 in GetEndValue(). Both split at the last slash.
float VirtualStoreItem::GetStartValue(std::string_view text) {
  const auto slash = text.rfind('/');
  return slash == text.npos ? 0 : static_cast<float>(toInt(text.substr(0, slash)));
}

float VirtualStoreItem::GetEndValue(std::string_view text) {
  const auto slash = text.rfind('/');
  return slash == text.npos ? 0 : static_cast<float>(toInt(text.substr(slash + 1)));
}

void VirtualStoreItem::setFriction(std::string_view text) {
  originalFrictionStr = text;
  readStat(text, friction, maxFriction);
}
void VirtualStoreItem::setTrajectory(std::string_view text) {
  originalTrajectoryStr = text;
  readStat(text, trajectory, maxTrajectory);
}
void VirtualStoreItem::setPower(std::string_view text) {
  originalPowerStr = text;
  readStat(text, power, MaxPower);
}
void VirtualStoreItem::setEnergy(std::string_view text) {
  energyRatio = std::string(text);
  readStat(text, energy, maxEnergy);
}

void VirtualStoreItem::setCategory(std::string_view word) { StoreItemCategory = categoryWords.read(word); }
void VirtualStoreItem::setShape(std::string_view word) { StoreItemShape = shapeWords.read(word); }

VirtualStoreItemCategory::VirtualStoreItemCategory(std::string name, std::string imageUrl,
                                                   std::string shape) {
  CategoryName = std::move(name);
  CategoryImageUrl = std::move(imageUrl);
  // Must be read before the next line moves the text away.
  CatShape = shapeWords.read(shape);
  PanelShape = std::move(shape);
}

void VirtualStoreItemCategory::addVirtualItem(Handle<VirtualStoreItem> item) {
  // Only the first item sets the index, while it is still -1. For an empty handle addOnce()
  // returns false, so the item isn't touched.
  if (addOnce(virtualItems_, item) && CategoryIndex == -1) CategoryIndex = item->Index();
}

void VirtualStore::addVirtualItemCategory(Handle<VirtualStoreItemCategory> category) {
  addOnce(virtualItemsStore_, std::move(category));
}

int VirtualStore::GetTotalStoreItems() const {
  std::size_t count = 0;
  for (const auto& category : virtualItemsStore_) count += category->getVirtualItems().size();
  return static_cast<int>(count);
}

// The sum is kept as text: "150" and a tip of 50 give "200".
void GameDealerInfo::AddTip(int tip) { m_tips = std::to_string(toLong(m_tips) + tip); }

}  // namespace carrom
