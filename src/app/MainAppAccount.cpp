/*
 * Takes results that the core has fetched from its queue and spreads them: plain values go into
 * the core's fields or the shell's, money goes through the app delegate, and notices become
 * dialogs. News of a new level takes a longer path. A flag in the preferences marks it as untold,
 * a sequence waits for the main screen, and the flag goes once the dialog is queued. Both the
 * level notice and the money update start that sequence, so news left over from an earlier run is
 * still told. The push token, phrases and promotions are handled here too.
 */
#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/system/Storage.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/ProfileAccounts.h"
#include "scene/CanvasScript.h"
#include "service/CarromJabber.h"
#include "shell/navigation/OutGameParent.h"
#include "ui/ImageCache.h"

// What the service says outside any table: money, switches, defaults and notices.
namespace carrom {
namespace {

// In the preferences while this player has a new level to hear of.
std::string newLevelKey() { return "newLevel " + lastAccount(); }

// False as well while no navigator exists, so it can be polled at any time.
bool onMainScreen() {
  const auto navigator = MainApplication::screenSwitcher;
  return navigator && navigator->currentScreen == screenItendifier::MAIN_SCREEN;
}

// Only the main screen tells of a new level, and a match doesn't end there. The core's record forgets the level
// with the connection, so the shell's says which.
Sequence tellLevelOnMainScreen() {
  if (!onMainScreen()) co_await until(onMainScreen);
  // Record and key are read after the wait, as either may have changed during it.
  const auto user = MainApplication::mApp->m_currentUser;
  const std::string key = newLevelKey();
  // Several of these sequences can wait at once; the first to tell the news removes the flag, and
  // the others end here. Without a record, or when the two accounts differ, the flag stays for a
  // later try.
  if (!user || lastAccount() != nextAccount() || !preferences().has(key)) co_return;
  const std::string news = "You  have reached level " + std::to_string(user->Level());
  const auto saysSo = [&](const auto& dialog) { return dialog.descriptionText == news; };
  // Compares the whole text: if a dialog for level 7 is still queued and the flag was set again
  // while the record says 7, no second one is added and only the flag is cleared.
  if (std::ranges::none_of(navigator().getDialogManagerScript->currentDialogQueue, saysSo))
    showGain("Level Up", news);  // two levels can come at once
  preferences().remove(key);
  preferences().flush();
}

}  // namespace

void MainApp::HandlePlayerMoneyUpdate(Text money, Text gems, Text message, Text level, Text xp,
                                      Text xpNextLevel, const GameFeatureData& features,
                                      const updateMoneyStruct& stats,
                                      const std::vector<CarromLevelStruct>& levels, Text defaultBet) {
  adsAfterInterval = toInt(stats.adsAfterInterval, adsAfterInterval);
  GameFeatureData allowed = features;
  // An update without a practice count must not reset it: if 5 is known and none came, the
  // delegate gets 5.
  if (!allowed.hasPracticeMaxCount) allowed.practiceMaxCount = gameFeatureAllowed->practiceMaxCount;
  m_appDelegate.OnPlayerUpdateMoneyReceived(money, gems, message, level, xp, xpNextLevel, allowed, stats,
                                            levels, defaultBet);
  if (preferences().has(newLevelKey()))
    start(tellLevelOnMainScreen());  // each login brings this, and with it the level
}

void MainApp::HandleGameStuffUpdate(const GameStuffData& data) {
  MainApplication& shell = *MainApplication::mApp;
  // A value that the packet lacks leaves the shell's as it is.
  if (data.hasFriction) shell.valueOfDragsForAllGames = data.friction_;
  if (data.hasMinimumChips) shell.minimumValueForChips = data.minimumChipsForDialog_;
  // Every mode but "freestyle", an empty one included, selects black and white.
  if (const auto setUp = OutGameParent::m_OutGameParent)
    setUp->MultiplayerState = data.defaultMode_ == "freestyle" ? MultiPlayerScreenState::FREESTYLE
                                                               : MultiPlayerScreenState::BLACK_AND_WHITE;
  if (AppSettings::GetValueOrDefault<int>(AppData::HAS_BEEN_USED, 0) == 0) {  // later the player decides
    AppSettings::AddOrUpdateValue<int>(AppData::HAS_BEEN_USED, 1);
    AppSettings::Instance().PowerStrikerPosition = data.powerBarPosition_ == "left";
  }
  // Unlike the values above, these are overwritten each time, even by empty texts.
  isTourneyActive = data.tourneyActive;
  tourneyEnable = data.tourneyEnable;
  tourneyMsg = data.tourneyMsg;
  privacyPolicyUrl = data.privacyPolicyUrl;
  termsAndConditionsUrl = data.termsAndCondition;
  // Comes last, so that whoever reacts to it finds the core's fields already updated.
  shell.gamestuffSuccess(data);
}

// Changes four switches in place instead of replacing the record, which also holds the practice
// count that the money update falls back on.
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
  switch (notice.msgTypeEnum) {
    case DAILY_REWARD:
      return showGain("Reward", notice.message);
    case LEVEL_UP:
      // The flag must be set before the sequence starts, which ends without telling anything if it
      // finds none. Flushing keeps the news if the game is closed before the main screen shows.
      preferences().setInt(newLevelKey(), 1);
      preferences().flush();
      start(tellLevelOnMainScreen());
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
      // On any other screen this message is dropped, not kept for later.
      if (onMainScreen()) CanvasScript::m_CanvasScript->OpenFacebookAdminMessage(notice.message);
      return;
  }
}

void MainApp::showNotification(Text text) {
  if (m_appDelegate.friendsActivityNotificationKey) m_appDelegate.showMessageNotification(text);
}

void MainApp::SetPushToken(Text pushToken) { AppSettings::Instance().PushToken = pushToken; }

void MainApp::SetPushToken() {
  const AppSettings& kept = AppSettings::Instance();
  if (GetJabberState() == XmppState::STATE_OPEN)
    m_jabber->SetPushToken(kept.PushNotificationOn ? kept.PushToken() : "",
                           AppData::PLATFORM + std::string("_fcm"));
}

void MainApp::ChangePushNotificationSetting(bool on) {
  // Stored first, because the call below reads the setting back to choose between the kept token
  // and an empty one. Without an open connection only the setting changes.
  AppSettings::Instance().PushNotificationOn = on;
  SetPushToken();
}

// --- Phrases and promotions

void MainApp::GetPdmsList() { m_jabber->GetPdmsList(); }

void MainApp::HandlePdmsList(const std::vector<std::string>& phrases) {
  // The new list replaces the old one, so an empty answer leaves no phrases.
  PdmList.clear();
  for (const std::string& phrase : phrases) PdmList.push_back(make<PDMMessage>(phrase, false, -1));
}

void MainApp::HandlePromotionGamesSuccess(const Handles<PromotionalGame>& games) {
  m_appDelegate.onPromotionalGamesList(games);
  promotionGamesList = games;
  dowloadPromoImages(games);
}

void MainApp::dowloadPromoImages(const Handles<PromotionalGame>& games) {
  for (const auto& game : games) downloadAndSavePromoImage(*game);
}

void MainApp::downloadAndSavePromoImage(const PromotionalGame& game) {
  // The callback holds its own copy of the address, as it may run when `game` no longer exists. A
  // failed picture is only logged, and the others still load.
  ImageCache::load(ImageSource::named(game.Name, game.ImageUrl), *this,
                   [url = game.ImageUrl](const CachedImage& image) {
                     if (!image) logDetail("Found error with loading image " + url);
                   });
}

}  // namespace carrom
