/*
 * Checks when a singleton may be made again: a plain one is replaced after its object is
 * destroyed, a persistent one is not.
 */
#include "records/Singleton.h"

#include <gtest/gtest.h>

using namespace carrom;

namespace {

struct Player : Singleton<Player> {};
struct Points : PersistentSingleton<Points> {};

}  // namespace

TEST(Singleton, IsWhatStandsInTheSceneOrElseANewOne) {
  engine::Engine engine;
  const auto made = Player::Instance();
  EXPECT_EQ(made->object().name, "PlayerContainer");
  EXPECT_EQ(Player::Instance(), made);
  made->object().destroy();
  // Made by hand under another name, this one is found by its type.
  const auto& standing = engine::Object::create("sounds").add<Player>();
  EXPECT_EQ(Player::Instance(), &standing);
}

TEST(PersistentSingleton, DoesNotComeBackOnceAnyOfItsKindIsDestroyed) {
  engine::Engine engine;
  const auto points = Points::Instance();
  EXPECT_EQ(points->object().name, "Points");
  auto& second = engine::Object::create("second").add<Points>();
  second.destroy();
  EXPECT_FALSE(points) << "the stored one goes too";
  // Even with both gone, asking again gives an empty handle, not a new instance.
  EXPECT_FALSE(Points::Instance());
}
