#include <gtest/gtest.h>

#include "board/handScript.h"
#include "engine/widgets/Widgets.h"
#include "game/Table.h"
#include "platform/Platform.h"
#include "scene/legacy/rotateProfile.h"
#include "ui/Theme.h"

using namespace carrom;

namespace {

struct RotateProfileTest : testing::Test {
  Table table{GameManager::MULTIPLAYER};
  Object& root = Canvas::create("panel");
  rotateProfile& panel = root.add<rotateProfile>();

  RotateProfileTest() {
    table.engine.add<Platform>();
    table.engine.add<Widgets>();
    GameManager::isFreestyle = true;
    panel.gameManagerScript = table.director;
    panel.profilePic = face(1);
    panel.freeStyleObj = face(0);
    panel.foulObj = face(0);
    panel.profileObj = panel.profileTempContainer = group(root, "profile");
    panel.chatBubble = label(root, "bubble", filling(), "").object();
    for (const auto& hidden : {panel.freeStyleObj, panel.profileObj, panel.chatBubble})
      hidden->setActive(false);
    on(panel.profilePic->get<Tween>()->finished, panel, &rotateProfile::onProfileRotationFinished);
    on(panel.freeStyleObj->get<Tween>()->finished, panel, &rotateProfile::onFreeStyleRotationFinished);
    on(panel.profilePic->add<Touchable>().clicked, panel, &rotateProfile::onProfilePicClicked);
    panel.profilePic->moveToLast();
    table.frame();
  }
  void tap(float lastFrame = 1 / 60.f) {
    table.input.press(0, {100, 100});
    table.frame();
    table.input.release(0, {100, 100});
    table.engine.frame(lastFrame);
  }
  Object& face(float alpha) {
    Object& made = shape(root, "face", filling(), faded(kWhite, alpha)).object();
    auto& fading = made.add<TweenAlpha>();
    fading.from = alpha;
    fading.to = 1 - alpha;
    return made;
  }
  static bool seen(const Ref<Object>& face) { return face->active() && face->get<Picture>()->alpha() == 1; }
};

}  // namespace

TEST_F(RotateProfileTest, ATapFlipsItANoticeDoesNotAndTwoTapsOpenTheOpponentsProfile) {
  tap();
  table.frames(70);
  EXPECT_TRUE(seen(panel.freeStyleObj) && !seen(panel.profilePic));
  panel.onFreeStyleClicked();
  table.frames(50);
  EXPECT_TRUE(seen(panel.profilePic) && !seen(panel.freeStyleObj));

  panel.start(panel.animateFoul());
  table.frames(60);
  EXPECT_TRUE(seen(panel.foulObj) && !seen(panel.profilePic) && !seen(panel.freeStyleObj));
  table.frames(90);
  EXPECT_TRUE(seen(panel.profilePic) && !seen(panel.foulObj));

  table.director->handScriptRef->isCurrentPlayer = false;
  tap();
  table.frames(5);
  tap();
  table.frames(70);
  EXPECT_TRUE(panel.profileObj->active() && seen(panel.profilePic));
}

TEST_F(RotateProfileTest, ATapThatTookTooLongDoesNotCountAndDoesNotSpoilTheNext) {
  tap(0.25f);
  table.frames(70);
  EXPECT_TRUE(seen(panel.profilePic));
  tap();
  table.frames(70);
  EXPECT_TRUE(seen(panel.freeStyleObj));
}

TEST_F(RotateProfileTest, WhereTapsAreNotCountedAnyClickFlipsIt) {
  panel.countsTaps = false;
  tap(0.25f);
  table.frames(70);
  EXPECT_TRUE(seen(panel.freeStyleObj));
}

TEST_F(RotateProfileTest, ASecondBubbleHasItsOwnTimeAndLongTextsAreCutBetweenCharacters) {
  const auto says = [&] { return panel.chatBubble->get<Text>()->text; };
  panel.showChatBubble(Game::kAnn, "mine");
  EXPECT_FALSE(panel.chatBubble->active());

  const std::string almost(127, 'a');
  panel.showChatBubble(Game::kBob, almost);
  EXPECT_EQ(says(), almost);
  table.frames(90);
  panel.showChatBubble(Game::kBob, almost + "éé");
  EXPECT_EQ(says(), almost + "é...");
  table.frames(90);
  EXPECT_TRUE(panel.chatBubble->active());
  table.frames(40);
  EXPECT_FALSE(panel.chatBubble->active());
}
