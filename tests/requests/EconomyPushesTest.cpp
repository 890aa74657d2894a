/*
 * Checks what the store, gift and dealer listeners tell when the service pushes a stanza at them.
 * The show functions turn a record into one line with bars between the fields, so an empty field
 * still keeps its place. A row joins a listener to a stanza and the expected line, and
 * expectPushes plays them all. The last test pushes by hand, to see how the stanza type decides
 * what is taken and what is acknowledged.
 */
#include "records/TimeParser.h"
#include "requests/economy/DealerTasks.h"
#include "requests/economy/GiftTasks.h"
#include "requests/economy/StoreTasks.h"
#include "support/Conversation.h"

namespace carrom {

// What the tests look at in each record.
std::string show(const StoreItemUpdate& item) {
  return join({std::to_string(item.giftID), item.autoaRecharge, item.isEquiped, item.playerId, item.url},
              "|");
}
std::string show(const StoreItemMyInfo& info) {
  return join({info.itemRecharged, info.moneyDeducted, info.strikerRechargeOrNot,
               testing::show(info.defaultStriker), info.noChips},
              "|");
}
std::string show(const GameDealerInfo& info) {
  // The difference is negative for a past time, hence the minus sign. A push with 7200000 ms gives
  // 7200000 / 3600000 = 2 hours, and the integer division hides the few milliseconds that pass
  // during the test. A start of 0 means none was given and shows as 0, not as the hours since the
  // clock's zero.
  const auto hours =
      info.m_dealingSince ? -TimeParser::getTimeDifference(info.m_dealingSince) / 3'600'000 : 0;
  return join(
      {info.m_tableId, info.m_playerid, info.m_playerName, info.m_tipValue, info.m_message, info.m_dealerName,
       info.m_imageUrl, info.m_buyVal, info.m_tips, std::to_string(info.m_minTip), std::to_string(hours)},
      "|");
}

}  // namespace carrom

using namespace carrom;
using namespace carrom::testing;
using X = XmppConstants;

namespace {

// The listener type comes from the member pointer, so a row or a test needs no more than the
// constant to attach the listener and record what it tells.
const auto kEquip = hearing(&StoreItemEquipListenerTask::OnStoreItemEquipListenerSuccess);
const auto kInfo = hearing(&StoreItemInfoListenerTask::OnStoreItemInfoListenerSuccess);
const auto kDealer = hearing(&GameChangeDealerListenerTask::OnChangeDealerReceived);
const auto kMessage = hearing(&DealerMessageListenerTask::OnDealerMessageReceived);
const auto kBought = hearing(&BuyGiftItemResponseListenerTask::OnBuyGiftSuccess);
const auto kGift = hearing(&ReceiveGiftItemListenerTask::OnRecvGiftItemSuccess);

// A null line means that nothing may be told, as for a gift id or index that is no number. The
// striker rows show an order of precedence: with recharged or defaultstriker present, nochips is
// left empty, and it is told only when it stands alone. A recharge without its money is not told
// at all.
const PushCase kPushes[] = {
    {kEquip,
     "<query "
     "xmlns='game:iq:storeitemequip'><giftid>7</giftid><autorechargeupdate>False</"
     "autorechargeupdate><storeitemisequiped>True</storeitemisequiped><playerid>bob</playerid><gifturl>u</"
     "gifturl></query>",
     "told 7|False|True|bob|u"},
    {kEquip, "<query xmlns='game:iq:storeitemequip'><giftid>x</giftid></query>", nullptr},
    {kInfo,
     "<query "
     "xmlns='game:iq:broadcast:strikerinfo'><recharged>r</recharged><nochips>n</nochips><money>5</money></"
     "query>",
     "told r|5||no|"},
    {kInfo,
     "<query xmlns='game:iq:broadcast:strikerinfo'><defaultstriker/><rechargeornot>q</rechargeornot></query>",
     "told |0|q|no|"},
    {kInfo, "<query xmlns='game:iq:broadcast:strikerinfo'><nochips>n</nochips><defaultstriker/></query>",
     "told |0||yes|"},
    {kInfo, "<query xmlns='game:iq:broadcast:strikerinfo'><nochips>n</nochips></query>", "told |0||no|n"},
    {kInfo, "<query xmlns='game:iq:broadcast:strikerinfo'><recharged>r</recharged></query>", nullptr},
    {hearing(&TipDealerListenerTask::OnTipDealerReceived),
     "<query xmlns='game:iq:broadcast:tip'><tip>5</tip><playerid>bob</playerid><name>Bob</name></query>",
     "told t1@game.test|bob|Bob|5||||||0|0"},
    {kDealer,
     "<query "
     "xmlns='game:iq:broadcast:dealer'><player>bob</player><name>Bob</name><dealer_info><name>Dan</"
     "name><image_url>u</image_url><buy_val>7</buy_val><tips>8</tips><mintip>9</"
     "mintip><dealing_since>7200000</dealing_since></dealer_info></query>",
     "told t1@game.test|bob|Bob|||Dan|u|7|8|9|2"},
    {kMessage,
     "<query xmlns='game:iq:broadcast:dealermessage'><message>Hi</message><playerid>bob</playerid></query>",
     "told t1@game.test|bob|||Hi|||||0|0"},
    {kBought, "<query xmlns='game:iq:buygiftRes'><cost>40</cost></query>", "told '40'"},
    {kGift,
     "<query xmlns='game:iq:recvgift'><from_id>bob</from_id><to_id>ann</to_id><index>3</index></query>",
     "told 'bob' 'ann' 3"},
    {kGift, "<query xmlns='game:iq:recvgift'><index>x</index></query>", nullptr},
    {kGift, "<query xmlns='game:iq:recvgift'/>", nullptr},
};

}  // namespace

TEST(EconomyPushes, AreToldAndAcknowledged) { expectPushes(kPushes); }

TEST(EconomyPushes, OfAnotherTypeThanSetGiftsAreNotTakenAndDealersNotAcknowledged) {
  Record<std::string> told, acknowledged;
  server::GameService service;
  service.run([&] {
    service.received.add([&](const Jid&, const XmlElement& stanza) {
      if (stanza.Attr(X::QN_TYPE) == X::STR_RESULT) acknowledged.add(stanza.Attr(X::QN_ID));
    });
  });
  Player ann(service.port());
  ann.logIn();
  ASSERT_TRUE(ann.reached(XmppState::STATE_OPEN));
  ann.run([&] {
    // Both listeners must be attached before the pushes below, or there would be nobody to tell.
    kBought(ann.client(), told);
    kMessage(ann.client(), told);
  });
  for (const std::string type : {"result", "set"})
    for (const std::string ns : {"game:iq:buygiftRes", "game:iq:broadcast:dealermessage"}) {
      // The type also serves as id, cost and message, so a told line or an acknowledgement shows
      // which push it came from.
      const auto iq =
          XmlElement::ForStr(fill("<iq xmlns='jabber:client' type='{0}' id='{0}'><query "
                                  "xmlns='{1}'><cost>{0}</cost><message>{0}</message></query></iq>",
                                  {type, ns}));
      service.run([&] { service.push(Jid("ann@players.test"), *iq); });
    }
  // Of the four pushes, the gift of type result is dropped, while the dealer message of that type
  // is told. The first field is empty because these stanzas carry no sender.
  EXPECT_THAT(told.wait(3),
              ::testing::ElementsAre("told ||||result|||||0|0", "told 'set'", "told ||||set|||||0|0"));
  // Both pushes of type set are acknowledged, and neither of type result is.
  EXPECT_THAT(acknowledged.wait(2), ::testing::ElementsAre("set", "set"));
}
