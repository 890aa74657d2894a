/*
 * Runs three copies of the game without a window against a service inside the test, each led by a
 * script of its own. The scripts wait for one another through what their screens show, and a
 * program that gets through its script ends with 0. The test itself only decides when the third
 * one starts.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "Programs.h"
#include "TemporaryFolder.h"
#include "server/StandardAnswers.h"
#include "xmpp/XmppConstants.h"

using namespace carrom;
using namespace carrom::testing;
using namespace std::chrono_literals;

namespace {

// The last two lines check that the chat of the match with Bob hasn't come along to Cy's table.
constexpr const char* kAnn = R"(
guest Ann
press PlayOnline
press Friends
press Bob
wait 0.5
press "Free style"
press PlayBet
press OK
wait screen INVITE_SCREEN
press Back
press Nearby
press "Challenge Pot the queen"
press PlayBet
wait screen GAMEPLAY_SCREEN
wait shows "POT THE QUEEN"
press ChatButton
press Hello!

wait shows InviteButton
press ChatButton
expect shows Mine
press "Nice shot!"
press InviteButton
wait shows "Cy Wants To Play Black And White"
press AcceptInvitation
wait screen MATCH_MAKING_SCREEN
wait screen GAMEPLAY_SCREEN
wait shows "BLACK AND WHITE"
press ChatButton
expect gone Mine
expect gone Theirs
)";

constexpr const char* kBob = R"(
guest Bob
press CANCEL
screen NEARBY_SCREEN
press ACCEPT
press ChatButton
press "Good luck!"
wait gone ChatScreen
wait shows "Nice shot!"
wait screen REMATCH_SCREEN
)";

constexpr const char* kCy = R"(
guest Cy
screen INVITE_SCREEN
press Ann
wait 0.5
press "Black and white"
press PlayBet
wait shows "PLAY WITH FRIEND"
wait screen GAMEPLAY_SCREEN
)";

}  // namespace

// Ann challenges Bob from her friends, is refused, finds him nearby, and they play and chat until she accepts
// Cy's invitation in the middle of the match.
TEST(ThreePeopleTest, TheyFindEachOtherChallengeChatAndChangeTables) {
  const TemporaryFolder folder;
  // Stands before the service, whose callback counts with it.
  std::atomic<int> greetings = 0;  // two, when both see the board
  server::GameService service{0, [&](server::GameService& it) {
                                server::addStandardAnswers(it, {.introduction = 300ms, .turn = 300s});
                                it.received.add([&](const Jid&, const XmlElement& stanza) {
                                  if (stanza.FirstNamed(XmppConstants::QN_BODY)) ++greetings;
                                });
                              }};
  const auto play = [&](const std::string& name, const char* lines) {
    // The script text begins with a line break, which keeps the patience on a line of its own.
    engine::replaceFile(folder / (name + ".script"), std::string("patience 900") + lines);
    return std::make_unique<Program>(
        std::vector<std::string>{"carrom", "--no-window", "--profile", folder / name, "--service",
                                 std::to_string(service.port()), "--speed", "10", "--script",
                                 folder / (name + ".script")},
        folder / (name + ".txt"));
  };

  const auto ann = play("ann", kAnn), bob = play("bob", kBob);
  // Ann's and Bob's first words show that both are in the match, so Cy's invitation will reach her
  // in the middle of it. A program that ends early stops the wait too, and its output is then
  // shown with the failure.
  comesAbout([&] { return greetings >= 2 || ann->exitCode() || bob->exitCode(); });
  ASSERT_EQ(greetings, 2) << ann->said() << bob->said();
  const auto cy = play("cy", kCy);
  for (Program* game : {&*ann, &*bob, &*cy}) EXPECT_EQ(game->end(), 0) << game->said();
}
