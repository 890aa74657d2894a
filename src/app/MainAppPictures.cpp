/*
 * Gets players' pictures and hands them to whoever shows them. Requests wait in vCardQueue and
 * start one at a time under isVcardEngaged; Facebook ids are looked up on the web, the others go
 * to m_jabber. A picture that arrives enters through HandleFriendVCard, is decoded, and goes to
 * the user, a friend, a nearby player or the opponent, and to their files where these are kept. A
 * started request must end in one releaseVCard, or the queue stands still.
 */
#include "app/CrashReport.h"
#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "app/SocialPicture.h"
#include "engine/drawing/Material.h"
#include "engine/system/LateFiles.h"
#include "engine/system/Storage.h"
#include "match/CarromPlayer.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/JidToIdConvertor.h"
#include "service/CarromJabber.h"
#include "ui/CachePath.h"
#include "ui/Fetch.h"
#include "ui/ImageCache.h"

// The pictures of players: how they are asked for, where they are kept, and who takes them.
namespace carrom {
namespace {

// 64 << 10 is 65536. It limits the answer to the address lookup; the picture itself is fetched
// without this limit.
constexpr std::size_t kLargestLookup = 64 << 10;  // bytes

// None where cachePath finds no path for the id, so callers check it before they touch the disk.
std::optional<std::filesystem::path> avatarFile(const std::string& userId) {
  return cachePath(userId, ".png", AppData::AVATAR_DIRECTORY());
}
std::optional<std::filesystem::path> opponentFile(const std::string& userId) {
  return cachePath(userId, ".png", AppData::OPPONENT_AVATAR_DIRECTORY());
}

// None where the file holds no picture.
PictureBytes pictureIn(const std::optional<std::filesystem::path>& file) {
  return ImageCache::kept({"", file, false}).bytes;
}

Handle<Material> roundMaterial(const Handle<Texture>& picture) {
  if (!picture) return {};
  const auto material = make<Material>();
  material->texture = picture;
  material->round = true;
  return material;
}

// Gives the picture to the player's row; false where there is none.
bool showInRow(const std::optional<LeaderboardItemInfoList>& board, const Friend& player) {
  // An empty address is turned away, or a player without one could match a row that has none
  // either.
  const std::string address = player.FriendJid->BareJid().Str();
  if (!board || address.empty()) return false;
  const auto row = std::ranges::find_if(*board, [&](const auto& one) { return one->JidStr() == address; });
  // The row takes what the player holds now, so callers set AvatarImage first.
  if (row != board->end()) (*row)->Image = player.AvatarImage();
  return row != board->end();
}

}  // namespace

// --- Asking

void MainApp::requestVCardImage(const Friend& player) {
  VCardManager::GetVCard(player.FriendJid->Node(), player.Hash, player.FriendJid->Domain(), true);
}

// A request that can't start is out of the way of the next.
void MainApp::startNextVCard() {
  // The flag is set only when something is queued, and stays set until releaseVCard; a call in
  // between changes nothing.
  if (vCardQueue.empty() || std::exchange(isVcardEngaged, true)) return;
  // A copy, because releaseVCard pops the entry while the request is still in use.
  const VCardGetData request = vCardQueue.front();
  if (guarded("mainappupdate_exception", [&] { getNextVCard(request); })) return;
  releaseVCard();
  VCardManager::OnVcardRetrieveError(request.UserId);
}

void MainApp::getNextVCard(const VCardGetData& request) {
  const auto file = avatarFile(request.UserId);
  // The throw ends in startNextVCard, which drops the request and reports the error for its id.
  if (!file) throw std::invalid_argument("no name for a picture: " + request.UserId);
  if (request.UserId.starts_with(JidToIdConvertor::FACEBOOK_ID_PREFIX)) {
    // The download releases the queue itself when it ends; going on to the release below would pop
    // a second entry.
    start(DownloadFacebookPic(request.UserId, *file, request.Hash));
    return;
  }
  m_jabber->GetVCard(request.UserId, *file, request.Hash, request.Domain);
  // Released as soon as the request is handed over, so the next one needn't wait for this answer.
  releaseVCard();
}

void MainApp::releaseVCard() {
  // Needs a non-empty queue: the entry of the running request stays at the front until here.
  vCardQueue.pop_front();
  isVcardEngaged = false;
}

// A lookup that fails leaves the kept picture in use, and is made again the next time.
Sequence MainApp::DownloadFacebookPic(std::string userId, std::string path, std::string hash) {
  // Stays outside the try block, so that after an exception it still holds the kept picture, if
  // one was read, and that is handed on.
  PictureBytes picture;
  try {
    const std::string account = JidToIdConvertor::getIdFromNode(userId);
    const SocialPicture kept = SocialPicture::read(path);
    picture = kept.bytes;
    if (!kept.fresh) {
      const Fetched reply = co_await fetch(SocialPicture::lookupAddress(account), kLargestLookup);
      const auto address = reply ? SocialPicture::addressIn(*reply.bytes) : std::nullopt;
      // An unchanged address means the kept picture still holds, so only the sidecar is written
      // anew.
      if (address && *address != kept.address) {
        const Fetched file = co_await fetch(*address);
        const auto decoded = co_await ImageCache::decode(file.bytes);
        // A download that can't be decoded leaves no picture, and the request ends in the error
        // handler.
        picture = decoded ? make<const std::string>(decoded->toJpeg()) : nullptr;
        // Only a file that exists is replaced here; a first one is written by saveImage, once
        // takeVCard has found whose picture it is.
        if (picture && readFile(path)) replaceFileLater(path, picture.shared());  // before its sidecar
      }
      if (picture) SocialPicture::writeSidecar(path, account, address.value_or(""));
    }
  } catch (const std::exception& failure) {
    log("The picture of " + userId + " isn't kept: " + failure.what());
  }
  // After the try block, so a failure that was caught frees the queue too.
  releaseVCard();
  const FriendVCardEventArgs card{userId, hash, path, picture};
  picture ? HandleFriendVCard(card) : HandleFriendVCardError(card);
}

// --- Keeping

// In the avatar directory. The hash tells later what the file holds, so there is none until that is written.
Sequence MainApp::saveImage(std::string userId, std::string hash, PictureBytes picture) {
  const auto file = avatarFile(userId);
  if (!file) co_return;
  // If writing fails or is cut short, the empty hash remains, and the file isn't taken for the
  // picture that hash belongs to.
  AppSettings::Instance().SetBuddyHash(userId, "");
  const auto written = replaceFileLater(*file, picture.shared());
  while (!isDone(written)) co_await nextFrame();
  if (written.get()) AppSettings::Instance().SetBuddyHash(userId, hash);
}

// Null both where the id gives no path and where the file can't be read.
PictureBytes MainApp::GetPlayerVCard(Text userId) {
  const auto file = avatarFile(userId);
  auto bytes = file ? readFile(*file) : std::nullopt;
  return bytes ? make<const std::string>(std::move(*bytes)) : nullptr;
}

// The service is asked where the file holds no picture.
Sequence MainApp::findPicture(Handle<Friend> player, std::string hash, bool isKept) {
  const Jid address = player->FriendJid;
  // With isKept false the file isn't even read, which leads to the request below.
  const PictureBytes kept = isKept ? GetPlayerVCard(address.Node()) : nullptr;
  const auto texture = co_await ImageCache::decode(kept);
  const bool mine = isCurrentUser(address);
  if (texture) {
    player->AvatarImage = kept;
    showInRow(LeaderBoard, *player);
    // The user's texture and material are built from AvatarImage, so they have to be made again
    // after the change.
    if (mine) UpdateCurrentUser();
  } else if (!mine || !isGuestLoggedIn()) {
    VCardManager::GetVCard(address.Node(), hash, address.Domain(), mine);
  }
}

bool MainApp::FileOrDirectoryExists(Text path) {
  // With an error code exists doesn't throw; a path that can't be examined counts as absent.
  std::error_code unknown;
  return std::filesystem::exists(path, unknown);
}

// --- A picture has come

void MainApp::HandleFriendVCard(const FriendVCardEventArgs& card) { start(takeVCard(card)); }

// The card is taken by value, since the sequence goes on after the caller's own card may be gone.
Sequence MainApp::takeVCard(FriendVCardEventArgs card) {
  const auto texture = co_await ImageCache::decode(card.image);
  // Reported before the checks below, so a picture that can't be decoded also counts as answered.
  VCardManager::OnVcardRetrieved(card.FBId);
  if (card.FBId.empty() || !texture)
    co_return logDetail(" return bcoz of some null error HandleFriendVCard ");
  const AppSettings& kept = AppSettings::Instance();
  const std::string ownId = isGuestLoggedIn() ? kept.GuestId() : kept.FacebookAccountId();
  // The user's own card may carry the guest or Facebook id or the service's user name; either
  // match makes it their own.
  card.FBId == ownId || card.FBId == m_jabber->GetSettings().User ? takeOwnPicture(card) : takePicture(card);
  m_appDelegate.onPlayerImage(card.FBId, card.image, card.FileName);
  // The current opponent gets the picture at once. For others an opponent file is only replaced
  // where one exists, so none is created here.
  if (opponentPlayer && opponentPlayer->contact->FriendJid->Node() == card.FBId)
    checkOpponentPlayerImage(card.FBId, card.image);
  else if (const auto file = opponentFile(card.FBId); file && readFile(*file))
    replaceFileLater(*file, card.image.shared());  // or the next match would show the old one
  OnVCardRecievedWithFbIdAndImage(card.FBId, card.image);
}

void MainApp::HandleFriendVCardError(const FriendVCardEventArgs& card) {
  VCardManager::OnVcardRetrieveError(card.FBId);
}

void MainApp::takeOwnPicture(const FriendVCardEventArgs& card) {
  CurrentUser->AvatarImage = card.image;
  // The user's picture is saved to the avatar directory only when the user has a row on the
  // leaderboard.
  if (showInRow(LeaderBoard, *CurrentUser)) start(saveImage(card.FBId, card.Hash, card.image));
  UpdateCurrentUser();
}

void MainApp::takePicture(const FriendVCardEventArgs& card) {
  auto known = FriendStore.GetFriend(card.FBId);
  // The id may be a friend's key in the store or only the node of the address, so both are tried.
  if (!known) known = FriendStore.getFriendByNode(card.FBId);
  if (known) {
    start(saveImage(card.FBId, card.Hash, card.image));
    known->AvatarImage = card.image;
    showInRow(LeaderBoard, *known);
  }
  // Not an alternative to the search above: the same player can be a friend and nearby, and then
  // both records change.
  if (const auto near = nearByFriendStore.getFriendByNode(card.FBId)) {
    near->AvatarImage = card.image;
    OnNearByFriendImageChaged(near);
  }
}

// --- The user's own name and face

// A lost connection has taken the name away; it is back when the service has the card again.
void MainApp::HandleSetVCard(const VCardInfoStrt& card) {
  CurrentUser->AvatarImage = card.image;
  CurrentUser->FriendName = card.m_nick;
  AppSettings::Instance().GuestName = card.m_nick;
  AppSettings::Instance().GuestImagePath = card.m_imagePath;
  UpdateCurrentUser();
}

// The shell follows the record by itself, and saves it.
void MainApp::UpdateCurrentUser() {
  myPicTex2D = ImageCache::textureOf(CurrentUser->AvatarImage.own());
  // The default face stands in where the picture gives no texture; the material is made after this
  // so that it shows the same face.
  if (!myPicTex2D) myPicTex2D = defatultTexture2D;
  myPicMat = roundMaterial(myPicTex2D);
  OnPlayerOwnPicUpdated();
  if (const auto screens = MainApplication::screenSwitcher) screens->updateCurrentUser();
}

// --- The opponent's face

void MainApp::SetOppImage() {
  if (!opponentPlayer || bIsLocalServer) return;
  Friend& opponent = *opponentPlayer->contact;
  // The sources are tried in order: the contact's own picture, the opponent file, then the record
  // of a known player. The service is asked only if none gives a texture.
  PictureBytes picture = opponent.AvatarImage.own();
  if (!picture) picture = pictureIn(opponentFile(opponent.FriendJid->Node()));
  if (const auto known = knownPlayer(opponent.FriendJid()); known && !picture)
    picture = known->AvatarImage.own();
  opponent.AvatarImage = picture;
  opponentPicTex2D = ImageCache::textureOf(picture);
  opponentPicMat = roundMaterial(opponentPicTex2D);
  if (!opponentPicTex2D) requestVCardImage(opponent);
}

// Needs opponentPlayer to be set, which takeVCard checks before the call.
void MainApp::checkOpponentPlayerImage(Text userId, const PictureBytes& picture) {
  if (const auto file = opponentFile(userId)) replaceFileLater(*file, picture.shared());
  opponentPlayer->contact->AvatarImage = picture;
  setOpponentImage();
  OnOpponentImageDownloadedSuccess();
}

}  // namespace carrom
