/*
 * Calls the client's operations one after another on a single connection and checks where each
 * stanza goes and which namespace its first child has. A handler on the service writes every
 * stanza that belongs to an operation as one line, and the lines must match the table in content
 * and order. The service gets no standard answers here, so only the sending side is examined, not
 * what the client makes of a reply.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "engine/system/Storage.h"
#include "service/CarromJabber.h"
#include "support/Player.h"
#include "xmpp/XmppConstants.h"

using namespace carrom;
using carrom::testing::Record;

// Each operation reaches the service as one stanza, addressed to the right place.
TEST(Operations, ReachTheService) {
  const std::string t = "t1@game.localhost", p = "bob@guests.localhost";
  const Jid table(t), bob(p + "/Carrom");
  // Makes post callable from the test, so that messages without a public operation can run through
  // the same table.
  struct J : CarromJabber {
    using CarromJabber::CarromJabber;
    using CarromJabber::post;  // for the messages that have no operation
  };
  using enum JabberMessageType;
  const struct {
    std::function<void(J&)> call;
    const char* sent;
  } cases[] = {
      {[&](J& j) { j.GetActiveTable(); }, "game.localhost game:iq:activetable"},
      {[&](J& j) { j.RejoinActiveTable(table, true, "android"); },
       "t1@game.localhost game:iq:joinactivetable"},
      {[&](J& j) { j.GetPromotionalGames("android"); }, "guests.localhost game:iq:promotions"},
      {[&](J& j) { j.GetPdmsList(); }, "game.localhost game:iq:pdm"},
      {[&](J& j) { j.SendPaymentReceiptToServer("", "", "", "", "", ""); }, " zelvo:iq:payment"},
      {[&](J& j) { j.SetPushToken("", "android_fcm"); }, " jabber:iq:devicetoken"},
      {[&](J& j) { j.SetVCard({}); }, "game.localhost zelvo:game:vcards"},
      {[&](J& j) { j.GetVCard("bob", "", "", ""); }, "game.localhost zelvo:game:vcards"},
      {[&](J& j) { j.SendMessage(bob, "Hi", t); }, "bob@guests.localhost/Carrom jabber:client"},
      {[&](J& j) { j.PlayerInfo(table, p); }, "t1@game.localhost carrom:iq:playerinfo"},
      {[&](J& j) { j.InviteFriendToPrivateTable(t, {bob}); }, "t1@game.localhost carrom:iq:invitefriend"},
      {[&](J& j) { j.CreateCarromTable({}, "android", true, 100, ""); },
       "game.localhost carrom:iq:createtable"},
      {[&](J& j) { j.JoinPublicTable(0, "", "android", false, ""); }, "game.localhost carrom:iq:jointable"},
      {[&](J& j) { j.getLeaderBoard(); }, "game.localhost carrom:iq:leaderboard"},
      {[&](J& j) { j.getRevengeList(); }, "game.localhost carrom:iq:revenge"},
      {[&](J& j) { j.LeaveCarromTable(t); }, "t1@game.localhost carrom:iq:leavetable"},
      {[&](J& j) { j.PlayerStandupFromTable(t, true, 0); }, "t1@game.localhost carrom:iq:standup"},
      {[&](J& j) { j.replyInviteToPrivateTable(t, true); }, "t1@game.localhost carrom:iq:invitereply"},
      {[&](J& j) { j.SelectMySeat(t, "1"); }, "t1@game.localhost carrom:iq:chooseindex"},
      {[&](J& j) { j.getInvitationList(); }, "game.localhost carrom:iq:invitations"},
      {[&](J& j) { j.getFeatureList(); }, "game.localhost carrom:iq:loginstuff"},
      {[&](J& j) { j.setLedgerData("a", false, "android"); }, "game.localhost carrom:iq:ledgerdata"},
      {[&](J& j) { j.getTableLevels(); }, "game.localhost carrom:iq:levels"},
      {[&](J& j) { j.setGameChatAction(t, p, "block"); }, "t1@game.localhost game:iq:chatactions"},
      {[&](J& j) { j.getLeaderboardFriendTableInfo(p); }, "game.localhost game:iq:playertableinfo"},
      {[&](J& j) { j.StrikerShot(table, {}); }, "t1@game.localhost carrom:iq:sendshot"},
      {[&](J& j) { j.moveStriker(bob, table, {}); }, "bob@guests.localhost/Carrom jabber:client"},
      {[&](J& j) { j.aimStriker(bob, table, {}); }, "bob@guests.localhost/Carrom jabber:client"},
      {[&](J& j) { j.rotateCarrommen(bob, table, {}); }, "bob@guests.localhost/Carrom jabber:client"},
      {[&](J& j) { j.PlayAgain(table); }, "t1@game.localhost carrom:iq:playagain"},
      {[&](J& j) { j.BuyOkClickedRematchScreen(table); }, "t1@game.localhost carrom:iq:pleasewait"},
      {[&](J& j) { j.CancelMatchMaking(t); }, "t1@game.localhost carrom:iq:cancelmatchmaking"},
      {[&](J& j) { j.post(MSG_GET_PLAYER_INFO_LEADERBOARD, p); },
       "game.localhost carrom:iq:leaderboardplayerinfo"},
      {[&](J& j) { j.post(MSG_GET_LEVEL_FOR_MULTIPLAYER_INFO); }, "game.localhost zelvo:iq:zelvogamelevels"},
      {[&](J& j) { j.post(MSG_BLOCK_CHAT, std::string("true"), t); }, "t1@game.localhost game:iq:chataction"},
      {[&](J& j) { j.post(MSG_BLOCK_CHAT, std::string("true"), std::string()); },
       "game.localhost game:iq:chataction"},
  };

  const TemporaryFolder folder;
  engine::setDataDirectory(folder.path);
  server::GameService service;
  Record<std::string> sent, state;
  // The handler is in place before the login, so it sees the connection's stanzas from the first
  // one on and has to sort out those that no operation sent.
  service.run([&] {
    service.received.add([&](const Jid&, const XmlElement& stanza) {
      const auto* child = stanza.FirstElement();
      // The test for presence comes first because a presence may have no child, and then the right
      // side must not be evaluated. Pings are recognised by the relay namespace; they come at
      // times of their own and would otherwise turn up between the expected lines.
      const bool own = stanza.Name() == XmppConstants::QN_PRESENCE ||
                       child->Name().Namespace() == XmppConstants::ns_relay;  // the connection's own
      if (!own) sent.add(stanza.Attr(XmppConstants::QN_TO) + " " + child->Name().Namespace());
    });
  });
  XmppClientSettings settings;
  settings.User = "ann";
  settings.Pass = "secret";
  settings.Host = "guests.localhost";
  settings.Server = TalkSocketAddress::CreateTalkSocketAddress("127.0.0.1", service.port());
  // Declared after the service and the records, so it is destroyed first and its handler never
  // outlives the state it writes to.
  J jabber(settings);
  jabber.LoggedIn.add([&] { state.add("in"); });
  jabber.DoLogin();
  // Operations called before the login has finished would not reach the service, so the test stops
  // here if it fails.
  ASSERT_EQ(state.wait(1).at(0), "in");
  std::vector<std::string> expected;
  // The calls follow each other without waiting for the stanzas. The table's order is therefore
  // also a check that the client sends in the order it was asked.
  for (const auto& [call, line] : cases) {
    call(jabber);
    expected.push_back(line);
  }
  // Comparing the whole list at once also finds an operation that sends two stanzas, since the
  // second would shift all lines after it.
  EXPECT_EQ(sent.wait(expected.size()), expected);
}
