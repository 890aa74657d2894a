/*
 * Checks the models, shadows, lines and lamp that dressBoard gives to a board. The fixture fills
 * one table object in a fixed order: register the templates, instantiate the board, build it,
 * dress it. Each test therefore starts from a board that was dressed once, and finds its parts by
 * name below the table.
 */
#include "board/BoardLook.h"

#include <gtest/gtest.h>

#include "board/BoardLayout.h"
#include "engine/drawing/Lamp.h"
#include "engine/scene/Resource.h"

using namespace engine;

namespace {

struct BoardLookTest : testing::Test {
  Engine engine;
  Physics& physics = engine.add<Physics>();
  Object& table = Object::create("table");
  BoardLookTest() {
    carrom::addBoardTemplates();
    instantiate("CaromBoard", table);
    carrom::buildTable(table);
    carrom::dressBoard(table);
  }
  Model& look(const std::string& name) { return *table.descendant(name)->get<Model>(); }
};

TEST_F(BoardLookTest, EveryBodyIsSeenAndThrowsAShadow) {
  for (int number = 1; number <= 20; ++number) {
    const Ref<Object> piece = table.descendant(std::to_string(number));
    EXPECT_TRUE(piece->get<Model>()) << number;
    EXPECT_TRUE(piece->child("shadow")->get<RoundShadow>()) << number;
  }
  EXPECT_TRUE(table.descendant("20")->get<Line>());
  EXPECT_TRUE(table.descendant("hand")->get<Line>());
}

TEST_F(BoardLookTest, APieceChangesItsTextureAlone) {
  // Piece 2 must keep its own texture, which would fail if both pieces shared one material.
  look("1").setTexture("Coin_white_v2");
  EXPECT_EQ(look("1").material->texture, Texture::named("Coin_white_v2"));
  EXPECT_EQ(look("2").material->texture, Texture::named("Coin_white_v2 copy"));
  EXPECT_GT(Texture::named("Coin_white_v2")->width(), 4) << "the picture is missing";
}

TEST_F(BoardLookTest, DressesWhatComesLaterAndNothingTwice) {
  // The second dressing may add just what hangs below the late piece, so the total has to grow by
  // exactly that number.
  const auto visible = table.getAllBelow<Visible>().size();
  Object& late = instantiate("Queen", table);
  carrom::dressBoard(table);
  EXPECT_EQ(late.getAll<Model>().size(), 1u);
  EXPECT_EQ(table.getAllBelow<Visible>().size(), visible + late.getAllBelow<Visible>().size());
  EXPECT_EQ(table.getAllBelow<Lamp>().size(), 1u);
}

}  // namespace
