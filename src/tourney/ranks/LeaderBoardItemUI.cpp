/*
 * Fills one row of a leaderboard from a record and answers the taps on it. SetMayData() serves the
 * chips board and setEventData() an event; both go through showPlayer(), which settles name,
 * badge, ground and face. A row with texture2D belongs to an event, otherwise picTexture holds the
 * face. A tap opens the player's card and, for a friend who is online, asks the core for the
 * table, which the screen later puts in TableId.
 */
#include "tourney/ranks/LeaderBoardItemUI.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/NumberFormatter.h"
#include "scene/Faces.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/profile/ProfileScreenUI.h"
#include "tourney/ranks/LeaderBoards.h"

namespace carrom {
namespace {

struct Badge {
  Colour ground, ink;
  float shadow;
};
constexpr Badge kOwnBadge{rgb(0xb92424), kWhite, 1}, kGoldBadge{rgb(0xf6a70e), rgb(0x6c422d), 0},
    kPlainBadge{rgb(0x10667e), kWhite, 1};
constexpr int kGoldenPlaces = 3;

// The node without the three letters that tell the kind of account.
std::string trimmedId(const std::string& address) {
  // The search starts behind the prefix, so "abc42@host" gives "42"; an address without an @ from
  // there on gives an empty text.
  constexpr std::size_t kPrefix = 3;
  const auto end = address.find('@', kPrefix);
  return end == address.npos ? "" : address.substr(kPrefix, end - kPrefix);
}

}  // namespace

void LeaderBoardItemUI::onCreate() {
  subscriptions += core().OnEventLBImage.listen([this](Words id, const PictureBytes& bytes) {
    // A row hears of pictures for other players too and takes only the one for its own address.
    if (texture2D && id == Jid) setImage_(bytes, *texture2D);
  });
}

void LeaderBoardItemUI::showPlayer(const LeaderboardItemInfo& entry, int place) {
  Jid = entry.JidStr();
  itemRank = place;
  const bool own = core().isCurrentUser(std::string_view(Jid));
  setUserName(own ? playerName() : entry.Name());  // the list may be older than the name
  // Being the user's own row outweighs the place: in place 2 the user gets the red badge, another
  // player the golden one.
  const Badge& badge = own ? kOwnBadge : place <= kGoldenPlaces ? kGoldBadge : kPlainBadge;
  // The number shown is the record's, while place only picks the badge; the two can differ.
  Rank->text = "#" + entry.Rank();
  Rank->colour = badge.ink;
  Rank->shadow = badge.shadow;
  Rank->object().parent()->get<Picture>()->colour = badge.ground;
  object().get<Picture>()->setEnabled(!own);
  highlighted->setEnabled(own);
  if (texture2D)  // the core hands it the picture
    texture2D->texture = own ? myFace() : Texture::named("player_avatar");
  else
    picTexture->texture = own ? myFace() : MyInfo ? faceOf(*MyInfo) : avatarOf(Jid);
}

void LeaderBoardItemUI::SetMayData(const LeaderboardItemInfo& entry, LeaderBoardScreenUI& owner, int place,
                                   Handle<Friend> player) {
  screen = owner;
  // Set before showPlayer(), which takes a friend's face from it.
  MyInfo = std::move(player);
  TableId = entry.TableId();
  showPlayer(entry, place);
  setUserChips(entry.Money());
  setUserXp(NumberFormatter::FormatNumber(entry.Xp()));
  setUserLevel(entry.level());
  _fbId = trimmedId(Jid);
  _isActive = true;

  const bool own = highlighted->enabled();
  // For the user MyInfo may be empty; testing own first keeps it from being read.
  if (own || MyInfo) showMarker(own || MyInfo->IsOnline());
  if (!MyInfo || own) return;
  subscriptions += MyInfo->PropertyChanged.listen([this](const Notifying&, std::string_view what) {
    if (what == "AvatarImage") picTexture->texture = faceOf(*MyInfo);
  });
}

void LeaderBoardItemUI::setEventData(const LeaderboardItemInfo& entry) {
  // A rank that can't be read counts as place 4, the first with a plain badge.
  showPlayer(entry, toInt(entry.Rank(), kGoldenPlaces + 1));
  chipsText->text = entry.Money();
  score->text = entry.totalWins();
}

void LeaderBoardItemUI::setUserName(Words name) {
  // Up to 18 characters stay whole; a longer name is cut at 16 to leave room for the dot.
  const bool fits = shorten(name, NUM_OF_CHAR_IN_NAME) == name;
  nameText->text = fits ? name : shorten(name, NUM_OF_CHAR_IN_NAME - 2, ".");
}

void LeaderBoardItemUI::setUserChips(Words chips) {
  const auto amount = readInteger(chips);
  chipsText->text = amount ? NumberFormatter::FormatLongNumber(*amount) : chips;
}

void LeaderBoardItemUI::setUserOnline(bool isOnline) {
  if (MyInfo && !MyInfo->isGlobalFriend) showMarker(isOnline);
}

void LeaderBoardItemUI::showMarker(bool isOnline) {
  // Needs screen, which only SetMayData() sets. Among all players both markers stay hidden, as the
  // layout left them.
  if (screen->Type_ == LeaderBoardScreenUI::LeaderBoardType::GLOBAL) return;
  const Object& face = *picTexture->object().parent();
  face.child("Online")->setActive(isOnline);
  face.child("Offline")->setActive(!isOnline);
}

void LeaderBoardItemUI::OnClick() {
  constexpr float kPause = 0.5f;  // seconds between two taps
  // The timer isn't kept per row, so a quick tap on another row is ignored too.
  if (DialogManagerUI::isDialogShown || ProfileScreenUI::timer <= kPause) return;
  ProfileScreenUI::timer = 0;
  Platform::get().analytics->event("LeaderBoard_Friend_Info");
  OpponentProfile& card = *screen->opponentProfile;
  card.nameLabel->text = nameText->text;
  card.XpLabel->text = xpText;
  card.coinsLabel->text = chipsText->text;
  card.levelLabel->text = levelText->text;
  card.SetUserPic(*picTexture);
  card.object().setActive(true);
  card.object().get<TweenPosition>()->play();
  card.leaderboardTween->restart();
}

void LeaderBoardItemUI::onClick() {
  if (!isExpanded) onInfoBtnClick();
}

void LeaderBoardItemUI::onInfoBtnClick() {
  const auto player = core().FriendStore.GetFriendByJabberId(std::string_view(Jid));
  if (player && player->IsOnline()) core().getLeaderboardFriendTableInfo(Jid);
}

void LeaderBoardItemUI::onJoinBtnClick() {
  if (TableId.empty()) return;
  AppDelegate& match = core().getAppDelegate();
  // Noted before the current table is left; without a table this is all that happens.
  match.setToJoinTableId(carrom::Jid(TableId));
  if (const CarromGame* table = CarromGame::getInstance()) match.leaveTable(std::string(table->getTableId()));
}

void LeaderBoardItemUI::setUserGems(Words gems) {
  if (gemsText) gemsText->text = "  " + gems;
}

}  // namespace carrom
