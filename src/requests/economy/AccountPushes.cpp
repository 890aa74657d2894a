/*
 * Turns the service's pushes about a player's account into records and hands them to listeners.
 * PushTask calls received, at once for the first three classes and from its queue for the two
 * notices. A received method reads its fields into local records and raises its event as the last
 * step, so listeners see them filled. Fields that may be missing get their fallback here, not in
 * the listeners.
 */
#include "requests/economy/AccountPushes.h"

#include <limits>

#include "base/Settings.h"
#include "requests/AccountFields.h"

namespace carrom {

using X = XmppConstants;

namespace {

// False, and the value stays as it is, when the child is missing or holds no number from 0 up.
template <class T>
bool readAmount(const Reader& query, std::string_view name, T& value) try {
  const T read = Reader::exactly<T>(name, query.text(name));
  // The upper bound matters for a floating T, where it turns infinity away; no integer T can
  // exceed it.
  if (read < 0 || read > std::numeric_limits<T>::max()) return false;
  // Written after both checks, so the caller's default survives a refusal: "-1" returns false and
  // leaves the value alone.
  value = read;
  return true;
} catch (const BadField&) {
  // A BadField that left received would cost the push its event, with all the good fields in it.
  return false;
}

// One byte for each character; "?" for those outside ASCII.
std::string asAscii(std::string_view text) {
  std::string bytes;
  // In UTF-8 the bytes 10xxxxxx continue a character and are skipped, so its first byte alone
  // decides. "é" is C3 A9: C3 gives "?", A9 gives nothing, and "Zoé" becomes "Zo?". A character of
  // four bytes gives one "?" as well.
  for (const unsigned char byte : text)
    if (const bool continues = (byte & 0xC0) == 0x80; !continues) bytes += byte < 0x80 ? char(byte) : '?';
  return bytes;
}

}  // namespace

void PlayerUpdateMoneyListenerTask::received(const Push& push) {
  // This class claims an `iq` of any type, so the type is checked here. One that is turned away
  // has still been queued and is acknowledged.
  if (push.stanza.Attr(X::QN_TYPE) != X::STR_SET) return;
  const Reader& query = push.query;
  const updateMoneyStruct record{query.text("wins"), query.text("lost"), query.text("winstreak"),
                                 query.text("potscored"), query.text("adsafterinterval")};
  GameFeatureData features = featuresOf(query);
  // The flag tells a count that was sent from the one that featuresOf left in place.
  features.hasPracticeMaxCount = readAmount(query, "practicecount", features.practiceMaxCount);
  // Read first because it also stands in for a missing percentage: with xp "40" and no percentage,
  // listeners get "40" for both.
  const std::string xp = query.text("xp");
  OnPlayerUpdateMoneyReceived(query.text("money"), query.text("gems"), query.text("message"),
                              query.text("level"), xp, query.text("percentage", xp), features, record,
                              stakesOf(query), query.text("default", "0"));
}

void GameStuffListenerTask::received(const Push& push) {
  if (push.stanza.Attr(X::QN_TYPE) != X::STR_SET) return;
  const Reader& query = push.query;
  GameStuffData game;
  // Here too the flag tells a sent value from the record's own default, which the two would
  // otherwise share. The text fields below pass their default as the fallback and have no flag.
  game.hasFriction = readAmount(query, "friction", game.friction_);
  game.defaultMode_ = query.text("defaultmode", game.defaultMode_);
  game.powerBarPosition_ = query.text("powerbarposition", game.powerBarPosition_);
  game.hasMinimumChips = readAmount(query, "minimumchips", game.minimumChipsForDialog_);
  game.tourneyActive = query.has("tourneyactive");
  game.tourneyMsg = query.text("tourneymsg");
  game.tourneyEnable = query.has("tourneyenable");
  // A page address that isn't sent is built from the content_address setting.
  game.privacyPolicyUrl = query.text("privacy_url", setting("content_address") + "/legal.html");
  game.termsAndCondition = query.text("tnc_url", setting("content_address") + "/tnc.html");
  OnGameStuffDataRecieved(game);
}

void NewAchivementListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  AchievementData reached;
  reached.name = query.text("name");
  reached.achievementImageUrl = query.text("url");
  reached.rewardXp = query.text("xp");
  reached.rewardMoney = query.text("money");
  reached.isLocked = query.flag("lock");
  OnNewAchivement(reached);
}

void NotificationListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  Notification news;
  news.notification = query.text("message");
  news.url = query.text("url");
  news.type = query.text("type");
  news.head = query.text("head");
  // Without an image the field keeps what the record starts with. imageSetOrNot is the service's
  // own word and isn't derived from this.
  if (const std::string image = query.text("notificationImage"); !image.empty())
    news.notificationImage = make<const std::string>(asAscii(image));
  news.imageSetOrNot = query.flag("imageSetOrNot");
  IncomingNewNotification(news);
}

void ServerNotificationListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  AdminMsgData news;
  news.message = query.text("message");
  news.heading = query.text("head");
  news.msgTypeEnum = AdminMsgData::typeOf(query.text("type"));
  news.url = query.text("url");
  if (!news.url.empty()) {
    // The address is the child's body and its type an attribute of the same child. A missing and
    // an empty attribute are both passed on as none, with the address beside it. Without an
    // address urlType keeps its default.
    const std::string type = query.child("url").attribute("type");
    news.urlType = AdminMsgData::urlTypeOf(type.empty() ? std::nullopt : std::optional(type), news.url);
  }
  news.imageURl = query.text("imageurl");
  IncomingServerNotification(news);
}

}  // namespace carrom
