/*
 * Checks that enumerators give their names as spelled, and that a value without one, like 57,
 * gives its number.
 */
#include "base/Enumerators.h"

#include <gtest/gtest.h>

using namespace carrom;

namespace {
enum class Fruit { FIG, SOUR_PLUM };
enum Plain { kFirst, kSecond };
}  // namespace

TEST(Enumerators, AreCalledAsInTheSource) {
  EXPECT_EQ(nameOf(Fruit::SOUR_PLUM), "SOUR_PLUM");
  EXPECT_EQ(nameOf(kSecond), "kSecond");
  EXPECT_EQ(nameOf(Fruit{57}), "57");
  EXPECT_EQ(enumeratorNames<Fruit>().size(), 2);
}
