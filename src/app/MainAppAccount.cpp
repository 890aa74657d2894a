#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Text.h"
#include "engine/drawing/Texture.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "service/CarromJabber.h"
#include "shell/navigation/OutGameParent.h"

// What the service says outside any table: money, switches, defaults and notices.
namespace carrom {

void MainApp::HandlePlayerMoneyUpdate(Text money, Text gems, Text message, Text level, Text xp,
                                      Text xpNextLevel, const GameFeatureData& features,
                                      const updateMoneyStruct& stats,
                                      const std::vector<CarromLevelStruct>& levels, Text defaultBet) {
  adsAfterInterval = toInt(stats.adsAfterInterval, adsAfterInterval);
  GameFeatureData allowed = features;
  if (!allowed.hasPracticeMaxCount) allowed.practiceMaxCount = gameFeatureAllowed->practiceMaxCount;
  m_appDelegate.OnPlayerUpdateMoneyReceived(money, gems, message, level, xp, xpNextLevel, allowed, stats,
                                            levels, defaultBet);
}

void MainApp::HandleGameStuffUpdate(const GameStuffData& data) {
  MainApplication& shell = *MainApplication::mApp;
  if (data.hasFriction) shell.valueOfDragsForAllGames = data.friction_;
  if (data.hasMinimumChips) shell.minimumValueForChips = data.minimumChipsForDialog_;
  if (const auto setUp = OutGameParent::m_OutGameParent)
    setUp->MultiplayerState = data.defaultMode_ == "freestyle" ? MultiPlayerScreenState::FREESTYLE
                                                               : MultiPlayerScreenState::BLACK_AND_WHITE;
  if (AppSettings::GetValueOrDefault<int>(AppData::HAS_BEEN_USED, 0) == 0) {  // later the player decides
    AppSettings::AddOrUpdateValue<int>(AppData::HAS_BEEN_USED, 1);
    AppSettings::Instance().PowerStrikerPosition = data.powerBarPosition_ == "left";
  }
  isTourneyActive = data.tourneyActive;
  tourneyEnable = data.tourneyEnable;
  tourneyMsg = data.tourneyMsg;
  privacyPolicyUrl = data.privacyPolicyUrl;
  termsAndConditionsUrl = data.termsAndCondition;
  shell.gamestuffSuccess(data);
}

void MainApp::HandleFeatureListRetrieved(const GameFeatureData& data) {
  gameFeatureAllowed->blackWhiteGameModeEnable = data.blackWhiteGameModeEnable;
  gameFeatureAllowed->freestyleModeEnable = data.freestyleModeEnable;
  gameFeatureAllowed->inGameTutorialEnable = data.inGameTutorialEnable;
  gameFeatureAllowed->practiceModeEnable = data.practiceModeEnable;
}

// --- Notices

void MainApp::HandleNotification(const Notification& notice) {
  showDefaultDialog("  " + notice.head + "  ", notice.notification);
}

void MainApp::HandleAdminMessage(const AdminMsgData& notice) {
  using enum AdminMsgData::msgType;
  const auto navigator = MainApplication::screenSwitcher;
  const bool onMainScreen = navigator && navigator->currentScreen == screenItendifier::MAIN_SCREEN;
  switch (notice.msgTypeEnum) {
    case DAILY_REWARD:
      return showDefaultDialog("Reward", notice.message);
    case LEVEL_UP:
      if (onMainScreen)
        showDefaultDialog("Level Up", "You  have reached level " + std::to_string(CurrentUser->Level()));
      return;
    case DEFAULT:
      return showDefaultDialog("Message", notice.message);
    case URL:
      return withDialogs([&](DialogManagerUI& dialogs) {
        dialogs.urlType = notice.urlType;
        dialogs.showURLDialog("Message", notice.message, notice.url);
      });
    case ALERT:
      return keepNotice(notice);
    case FB:
      if (onMainScreen) CanvasScript::m_CanvasScript->OpenFacebookAdminMessage(notice.message);
      return;
  }
}

void MainApp::SetPushToken(Text pushToken) { AppSettings::Instance().PushToken = pushToken; }

void MainApp::SetPushToken() {
  const AppSettings& kept = AppSettings::Instance();
  if (GetJabberState() == XmppState::STATE_OPEN)
    m_jabber->SetPushToken(kept.PushNotificationOn ? kept.PushToken() : "",
                           AppData::PLATFORM + std::string("_fcm"));
}

void MainApp::ChangePushNotificationSetting(bool on) {
  AppSettings::Instance().PushNotificationOn = on;
  SetPushToken();
}

// --- Phrases and promotions

void MainApp::GetPdmsList() { m_jabber->GetPdmsList(); }

void MainApp::HandlePdmsList(const std::vector<std::string>& phrases) {
  PdmList.clear();
  for (const std::string& phrase : phrases) PdmList.push_back(make<PDMMessage>(phrase, false, -1));
}

void MainApp::HandlePromotionGamesSuccess(const Handles<PromotionalGame>& games) {
  m_appDelegate.onPromotionalGamesList(games);
  promotionGamesList = games;
}

// --- The player's own name and face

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
  const PictureBytes& own = CurrentUser->AvatarImage.own();
  myPicTex2D = own ? Texture::fromBytes(*own) : nullptr;
  if (!myPicTex2D) myPicTex2D = defatultTexture2D;
  OnPlayerOwnPicUpdated();
}

// --- Pictures of others

void MainApp::requestVCardImage(const Friend& player) {
  VCardManager::GetVCard({player.FriendJid->Node(), player.Hash, player.FriendJid->Domain()}, true);
}

void MainApp::getNextVCard(const VCardGetData& request) {
  if (request.UserId.find('/') != std::string::npos)
    throw std::invalid_argument("no name for a picture: " + request.UserId);
  const std::string path = AppData::AVATAR_DIRECTORY() + "/" + request.UserId + ".png";
  if (request.UserId.starts_with("fb_"))  // the service has no pictures of social accounts
    VCardManager::OnVcardRetrieveError(request.UserId);
  else
    m_jabber->GetVCard(request.UserId, path, request.Hash, request.Domain);
  vCardQueue.pop_front();
  isVcardEngaged = false;
}

void MainApp::HandleFriendVCard(const FriendVCardEventArgs& card) {
  VCardManager::OnVcardRetrieved(card.FBId);
  if (card.image && !card.image->empty() && !card.FBId.empty())
    OnVCardRecievedWithFbIdAndImage(card.FBId, card.image);
}

void MainApp::HandleFriendVCardError(const FriendVCardEventArgs& card) {
  VCardManager::OnVcardRetrieveError(card.FBId);
}

}  // namespace carrom
