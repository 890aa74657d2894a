/*
 * Checks how a store item splits its energy text into two numbers, and how a category gathers
 * items.
 */
#include "records/StoreRecords.h"

#include <gtest/gtest.h>

using namespace carrom;

TEST(StoreItem, ReadsAStatAsCurrentAndMost) {
  struct Case {
    const char* text;
    float now, most;
  };
  // Text without a slash gives 0 and 0. In "1/2/3" the part after the last slash gives 3, and the
  // rest gives 0.
  for (const auto& [text, now, most] :
       {Case{"10/100", 10, 100}, {"7", 0, 0}, {"", 0, 0}, {"1/2/3", 0, 3}, {"a/5", 0, 5}}) {
    VirtualStoreItem item;
    item.setEnergy(text);
    EXPECT_EQ(item.energy, now) << text;
    EXPECT_EQ(item.maxEnergy, most) << text;
    EXPECT_EQ(item.energyRatio, text);
  }
}

TEST(StoreCategory, TakesEachItemOnceAndTheIconOfTheFirst) {
  VirtualStoreItemCategory category("striker", "", "Square");
  EXPECT_EQ(category.CatShape, Shape::Circular) << "letter case matters";
  const auto first = make<VirtualStoreItem>(), second = make<VirtualStoreItem>();
  first->Index = 4;
  second->Index = 9;
  // Four adds leave two items, as the empty handle and the repeat are dropped.
  for (const auto& item : {first, Handle<VirtualStoreItem>(), second, first}) category.addVirtualItem(item);
  EXPECT_EQ(category.getVirtualItems().size(), 2u);
  EXPECT_EQ(category.CategoryIndex, 4);
}
