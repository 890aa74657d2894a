/*
 * Seats the player opposite Bob at a made-up table and checks the panels that lie over a match:
 * the chat screen, the list and bar of invitations, the speech bubbles, and the older chat dialog
 * with its own phrases. Words from Bob are handed to CarromViewController as received messages,
 * and those of the player come from pressing or typing. ChatDialogTest builds on the same table
 * and adds a window, which open() creates anew, and the file in which phrases are kept.
 */
#include "game/MadeUpTable.h"
#include "game/social/People.h"
#include "match/CarromViewController.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "social/IngameInvitationPanel.h"
#include "social/chat/ChatScreenPanel.h"
#include "social/legacy/ChatDialog.h"
#include "social/legacy/ChatUiHandler.h"
#include "social/legacy/Phrases.h"

using namespace carrom;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

class MatchPanelsTest : public People, protected MadeUpTable {
 protected:
  MatchPanelsTest() {
    // The settings outlive a test and one test below turns the chat off, so it is switched on
    // here.
    AppSettings::Instance().isChatON = true;
    // Twelve phrases are more than the chat screen shows at once, which the drag test depends on.
    for (int i = 0; i < 12; ++i)
      core().PdmList.push_back(make<PDMMessage>("Phrase " + std::to_string(i), false, i));
    sitDown();
  }

  void sitDown() {
    seat({me(), kBob}, "blackandwhite");
    // The turn is given only when the board is on the screen, and a test goes on only when the
    // controls of the turn are there.
    waitUntil([] { return shown("BaseImage"); });
    giveTurn(me(), 1);
    waitUntil([] { return shown("PowerStriker"); });
  }
  static CarromGame& table() { return *CarromGame::getInstance(); }
  static MultiPLayerIngameUIGovernor& hud() {
    return *MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  }
  static ChatScreenPanel& chat() { return *hud().ChatSCreen->get<ChatScreenPanel>(); }
  static void hear(const std::string& words) {
    CarromViewController::getInstance()->handleReceivedMessage(Jid(kBob), words);
  }
  static Texts said() {
    Texts all;
    for (const Object* row : chat().PanelForDisplayMessages->children())
      all.push_back((row->child(1)->active() ? "me: " : "") + row->getBelow<Text>(false)->text);
    return all;
  }
  static Texts invitations() {
    Texts all;
    for (const auto* row : findAll<InGameInviteScreenButton>()) all.push_back(row->Message->text);
    return all;
  }
};

class ChatDialogTest : public MatchPanelsTest {
 protected:
  const std::filesystem::path file = data.folder.path / "PDM.txt";
  Ref<ChatDialog> window;

  ChatDialogTest() {
    // A kept file would add phrases to the lists expected below. Of the built-in ones only Phrase
    // 0 remains.
    std::filesystem::remove(file);
    core().PdmList.resize(1);
  }
  void open() {
    // Opening again replaces the window, so the new one has to read the phrases from the file.
    if (window) window->object().destroy();
    window = buildChatDialog(canvas());
    pass(1.2f);
  }
  Texts bubbles() const {  // with the gap above and the height
    Texts all;
    // The walk starts at the template's place and goes down, with y falling. An entry such as "b 5
    // 78" means that b lies 5 below the bubble before it and is 78 high.
    float bottom = window->tempChat->localPosition().y;
    for (const Object* bubble : window->chatHolder->children()) {
      if (bubble->name == "FirstAnchor") continue;
      const float top = bubble->localPosition().y, height = bubble->rect()->size().y;
      all.push_back(bubble->getBelow<Text>()->text + " " + writeDecimal(bottom - top) + " " +
                    writeDecimal(height));
      bottom = top - height;
    }
    return all;
  }
  Texts phrases() const {  // from the top down; a star for those that can be deleted
    auto controls = window->PDMHolder->getAllBelow<PDMHandler>(false);
    std::ranges::sort(controls, std::greater(), [](const auto* one) { return one->object().position().y; });
    Texts all;
    for (const auto* one : controls)
      all.push_back(one->object().getBelow<Text>()->text + (one->deleteButton->active() ? "*" : ""));
    return all;
  }
};

}  // namespace

TEST_F(MatchPanelsTest, TheChatListsBothSidesOnceAndTheNextMatchStartsEmpty) {
  // The tags come from the opponent and have to appear as written. The check of `marked` at the
  // end makes sure that the text is not read as markup.
  hear("<color=red>Hi</color>");
  press("ChatButton");
  press("Phrase 1");
  EXPECT_FALSE(shown("ChatScreen"));
  hear("Bye");
  // Opened twice, because a list that is filled again on opening would show each line double.
  for (int opening = 0; opening < 2; ++opening) {
    press("ChatButton");
    EXPECT_THAT(said(), ElementsAre("<color=red>Hi</color>", "me: Phrase 1", "Bye"));
    press("CloseChat");
  }
  EXPECT_FALSE(chat().PanelForDisplayMessages->getBelow<Text>()->marked);

  // Leaves the chat open when the match ends. The next match has to begin with it closed and
  // without the old lines.
  press("ChatButton");
  core().getAppDelegate().OnPlayerLeaveTableSuccess(kId);
  enter(screenItendifier::MAIN_SCREEN);
  sitDown();
  EXPECT_FALSE(shown("ChatScreen"));
  hear("Again");
  press("ChatButton");
  EXPECT_THAT(said(), ElementsAre("Again"));
}

TEST_F(MatchPanelsTest, ADragSendsNoPhraseAndReachesTheLastOne) {
  press("ChatButton");
  // The lookup throws for what cannot be pressed, which proves that the last phrase is out of view
  // before the drag.
  EXPECT_THROW(widgets.whereToPress("Phrase 11"), std::exception);
  // Starts on a phrase, so letting go there must not count as a press.
  drag(widgets.whereToPress("Phrase 4"), {0, 500});
  pass(3);
  EXPECT_THAT(hud().GetChatList(), IsEmpty());
  press("Phrase 11");
  EXPECT_EQ(hud().GetChatList().at(0).m_message, "Phrase 11");
}

TEST_F(MatchPanelsTest, ThePanelKnowsWhoHasBlockedTheChatAndSendsNothingWhileItIsOff) {
  using enum ChatScreenPanel::ChatBlockBy;
  // The last case has no block at all, so it also shows that an earlier one is taken back.
  for (const auto& [mine, theirs, expected] :
       {std::tuple{true, false, ME}, {false, true, OPPONENT}, {true, true, BOTH}, {false, false, NONE}}) {
    table().myPlayer()->isChatBlock = mine;
    table().opponent()->isChatBlock = theirs;
    hud().OnChatBlockSuccess();
    EXPECT_EQ(chat().ReturnChatBlockedBy(), expected);
  }
  press("ChatButton");
  AppSettings::Instance().isChatON = false;
  press("Phrase 0");
  // Sending a phrase closes this screen, so its staying open is a second sign that nothing was
  // sent.
  EXPECT_TRUE(shown("ChatScreen"));
  EXPECT_THAT(hud().GetChatList(), IsEmpty());
}

TEST_F(MatchPanelsTest, AnAnsweredInvitationLeavesPanelAndBarAndTheMatchKeepsItsRules) {
  EXPECT_FALSE(shown("InviteButton"));
  invite("Cy", "freestyle");
  invite("Di", "blackandwhite");
  invite("Ed", "other");
  press("InviteButton");
  // A second invitation from the same person replaces the first and moves to the end, so there are
  // three rows and not four.
  invite("Cy", "freestyle");
  EXPECT_THAT(invitations(), ElementsAre("Di Wants To Play Black And White", "Ed Wants To Play PotThe Queen",
                                         "Cy Wants To Play Freestyle"));
  withdraw("Di");
  pass(4);
  // With Di gone, Ed's row is the first, and it is the one this rejects. Only Cy is left, in the
  // panel and in the bar.
  press("RejectInvitation");
  pass(0.5f);
  EXPECT_THAT(invitations(), ElementsAre("Cy Wants To Play Freestyle"));
  EXPECT_EQ(text("Invitation"), "Cy wants to play with you ");
  // The invitations name other rules, but the running match has to keep its own.
  EXPECT_EQ(GameManager::gameMode, "blackandwhite");

  press("Reject");  // of the bar
  // An answer given in the bar also takes the row out of the panel.
  EXPECT_THAT(invitations(), IsEmpty());
  press("CloseInvite");
  invite("Cy");
  press("InviteButton");
  press("AcceptInvitation");
  pass(0.5f);
  EXPECT_FALSE(shown("InviteScreen") || shown("InviteButton") || shown("Invitation"));
}

TEST_F(MatchPanelsTest, ASpeechBubbleFitsItsTextAndGoesAfterFiveSeconds) {
  ChatUiHandler& seats = buildChatBubbles(canvas());
  frames(2);
  // Bubbles exist for the seats 1 and 2 only, stored at 0 and 1. The numbers just outside that
  // range have to be ignored.
  for (const int index : {0, 3}) seats.setChatText("Lost", index, true, "x");
  EXPECT_FALSE(seats.chatBubbles[0]->active() || seats.chatBubbles[1]->active());
  seats.setChatText("Hi", 1, true, "a");
  // Ninety times "word " makes 450 characters, enough to need several lines.
  seats.setChatText(replaceAll(std::string(90, '.'), ".", "word "), 2, false, "b");
  pass(4.9f);
  const Object& small = *seats.chatBubbles[0];
  // A bubble is as large as its printed text plus 16 by 25, rounded down to whole units.
  EXPECT_EQ(small.rect()->size(), glm::floor(small.getBelow<Text>()->printedSize() + vec2(16, 25)));
  EXPECT_EQ(seats.chatBubbles[1]->rect()->size().y, 97);
  EXPECT_TRUE(small.active());
  pass(0.2f);
  EXPECT_FALSE(small.active());
}

TEST_F(ChatDialogTest, ShowsWhatWasSaidAtTheTableAndSendsWhatIsTyped) {
  hear("a");
  hear("b");
  open();
  EXPECT_EQ(text("LeftHeader"), "CHAT WITH EVERYONE ON TABLE");
  // Blanks and a line break alone send nothing, while the "c \n" after it is sent as c without the
  // blank.
  type("Message", "  \n");
  type("Message", "c \n");
  press("Phrase 0");
  press("SendMessage");
  // Adds a bubble to the window and nothing to the table's chat, hence five bubbles and four
  // messages.
  window->addToList(table().tableChatVector.front());
  press("CloseChatDialog");
  // Shown again after closing, the window must not repeat its bubbles.
  window->object().setActive(true);
  pass(1.1f);
  // The gap is 5 after a bubble of the same side and 10 where the side changes: a and b are Bob's,
  // c and the phrase are the player's, and the last a is Bob's again.
  EXPECT_THAT(bubbles(), ElementsAre("a 0 73", "b 5 78", "c 10 56", "Phrase 0 5 56", "a 10 73"));
  EXPECT_EQ(table().tableChatVector.size(), 4u);

  // Limits the list to one person and builds it from the table's messages, so the bubble added by
  // hand is gone. Cy has said nothing and gets an empty list.
  window->initChatView(table().opponent());
  EXPECT_EQ(text("LeftHeader"), "CHAT WITH BOB");
  EXPECT_THAT(bubbles(), ElementsAre("a 0 73", "b 5 78"));
  window->initChatView(*add("Cy"));
  EXPECT_THAT(bubbles(), IsEmpty());
}

TEST_F(ChatDialogTest, ABlockedChatDrawsNothingAndABlockedSeatSendsNothing) {
  open();
  // Blocks on the player's side: the message is still recorded at the table, which is the one
  // counted at the end, but no bubble is drawn.
  table().isOpponentChatBlocked = true;
  type("Message", "unseen\n");
  EXPECT_EQ(text("Block"), "UnBlock");
  EXPECT_THAT(bubbles(), IsEmpty());
  // Blocks the chat on the opponent's seat. Nothing is sent now, the table's own text explains
  // why, and the words stay in the field.
  table().opponent()->isChatBlock = true;
  table().chatBlockMsg = "Bob has blocked it";
  type("Message", "kept\n");
  EXPECT_EQ(closeDialog(), "Chat Block");
  EXPECT_EQ(dialogText, "Bob has blocked it");
  EXPECT_EQ(window->inputField->value(), "kept");
  EXPECT_EQ(table().tableChatVector.size(), 1u);
}

TEST_F(ChatDialogTest, OwnPhrasesAreKeptNewestFirstAndDeletedWhole) {
  open();
  // The empty phrase must add nothing, so three of the four are kept.
  for (const char* phrase : {"shot", "", "good shot", "a-shot"}) {
    type("NewPhrase", phrase);
    press("AddPhrase");
  }
  EXPECT_EQ(readFile(file), "a-shot-good shot-shot-");
  EXPECT_THAT(phrases(), ElementsAre("a-shot*", "good shot*", "shot*", "Phrase 0"));
  EXPECT_NO_THROW(widgets.whereToPress("a-shot"));

  open();
  // The file separates phrases with a dash, so "a-shot" is read back as the two phrases a and
  // shot.
  EXPECT_THAT(phrases(), ElementsAre("a*", "shot*", "good shot*", "shot*", "Phrase 0"));
  const float third = window->PDMHolder->child(2)->localPosition().y;
  window->PDMHolder->child(1)->get<PDMHandler>()->onDeletePressed();
  // Deleting shot takes out both entries that equal it. The phrase "good shot" only contains the
  // word and stays.
  EXPECT_EQ(readFile(file), "a-good shot-");
  EXPECT_EQ(window->PDMHolder->child(2)->localPosition().y, third + 60);
}

TEST_F(ChatDialogTest, ItSlidesAwayOnlyWhenItHasOpenedAndItsPhrasesStandStill) {
  open();
  const float out = window->RightBG->object().localPosition().x, here = window->object().localPosition().x;
  // The first press moves the phrases 270 to the left and the second brings them back. Both are
  // measured from where they first stood.
  for (const float way : {-270.f, 0.f}) {
    press("QuickChat");
    pass(0.5f);
    EXPECT_FLOAT_EQ(window->RightBG->object().localPosition().x, out + way);
  }
  window->start(window->animateTranparentBG());
  // Asked for while the phrases are sliding, the closing has to wait. After 0.9 s the window is
  // still in place, and after 1.6 s it has moved 800 to the left.
  window->start(window->closePressed());
  pass(0.9f);
  EXPECT_EQ(window->object().localPosition().x, here);
  pass(0.7f);
  EXPECT_FLOAT_EQ(window->object().localPosition().x, here - 800);

  window->sendMessageWithString("gone");
  // Closing this way clears the bubbles, so the next message is the first again, with no gap above
  // it.
  window->start(window->closePressed_());
  window->sendMessageWithString("first");
  EXPECT_THAT(bubbles(), ElementsAre("first 0 56"));
  pass(1.1f);
  EXPECT_FALSE(shown("ChatDialog"));
}
