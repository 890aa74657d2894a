/*
 * Connects dialogs and bars with the rest of the game: it reads the core, the navigator and the UI
 * governors through their shared instances, turns what it finds into dialog content, and passes
 * the player's decisions back. An invitation goes from the core's list through senderOf and
 * challengerOf to what a dialog shows, and the answer returns through replyTo. Nothing is kept
 * here between calls, so a result describes the moment of the call. Several helpers do nothing
 * when the instance they need is gone; others, such as replyTo and hasChipsToPlay, use MainApp
 * directly and need it to exist.
 */
#include "shell/dialogs/DialogSteps.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "engine/drawing/Texture.h"
#include "match/CarromGame.h"
#include "match/CarromViewController.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "records/TimeHelper.h"
#include "scene/Faces.h"
#include "scene/GameManager.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"
#include "shell/navigation/OutGameUIGoverner.h"
#include "tourney/play/CashTourneyUI.h"
#include "ui/ImageCache.h"

namespace carrom {
namespace {

using enum screenItendifier;

Analytics& analytics() { return *Platform::get().analytics; }

// For a level whose mode has no description in the level file.
const char* goalOf(SinglePlayerCampaignGameType mode) {
  using enum SinglePlayerCampaignGameType;
  switch (mode) {
    case TIMER_MODE:
      return "Pot all the carommen before time runs out.";
    case SHOT_MODE:
      return "Pot the carrommen with limited number of shots before time runs out.";
    case SEQUENCE_MODE:
      return "Pot the carommen which is highlighted and continue in a sequence of potting all the other "
             "highlighted carommen on the board before time runs out.";
    case POINT_MODE:
      return "Potting white carom men will give you 20 points and Back carom men gives 10. Reach the given "
             "target before the time runs out.";
    default:
      return "Reach the goal that is shown beside the board before time runs out.";
  }
}

// Looks the level's mode_id up in the campaign's descriptions. The loop doesn't stop at a hit, so
// with a duplicate id the last description wins. An empty description counts as none and falls
// back to the fixed sentence for the ModeType.
std::string goalOf(const SinglePlayerCampaignInfoData& level) {
  std::string goal;
  for (const auto& mode :
       MainApplication::mApp->SinglePLayerCampaign.AllModeDescriptionData().modeDescriptionDataList)
    if (mode.mode_id == level.mode_id) goal = mode.mode_description;
  return goal.empty() ? goalOf(level.ModeType) : goal;
}

struct GameWords {
  const char* name;
  RulesPage page;
};
// The comparison is exact and case-sensitive. Any string other than the first two, an empty one
// included, is taken for Pot The Queen.
GameWords wordsOf(const std::string& gameType) {
  if (gameType == "freestyle") return {"Freestyle", RulesPage::kFreestyle};
  if (gameType == "blackandwhite") return {"Black and White match", RulesPage::kBlackAndWhite};
  return {"Pot The Queen", RulesPage::kPotTheQueen};
}

// The tourney screens are tested first, so they get their own page whether or not a table exists.
// A match page needs both the gameplay screen and a table; elsewhere the rules open at the first
// page, the shot.
RulesPage pageOf(screenItendifier screen) {
  if (screen == CASH_TOURNEY_CAMPAIGN || screen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY)
    return RulesPage::kTourney;
  const CarromGame* table = CarromGame::getInstance();
  if (screen != GAMEPLAY_SCREEN || !table) return RulesPage::kShot;
  return wordsOf(table->gameType_).page;
}

}  // namespace

Ref<InvitationReceived> notifier() {
  return MainApplication::mApp ? MainApplication::mApp->popUpScript : Ref<InvitationReceived>();
}

void playDialogSound() { SoundManager::Play(SoundManager::DialogOpenSound, {}, 1); }

void hideAll(const std::vector<Ref<Object>>& screens) {
  for (const auto& screen : screens)
    if (screen) screen->setActive(false);
}

// --- Invitations

Handle<GameInvitationData> oldestInvitation() {
  // An empty result means that there is no core yet or that its list is empty. The front entry
  // stays on the list until it is answered, so repeated calls return the same invitation.
  const auto core = MainApp::m_mainApp;
  return core && !core->getGamesList().empty() ? core->getGamesList().front() : nullptr;
}

// Friends are searched before nearby players, so somebody who is in both stores is shown with the
// friend's record. The result is empty when neither store knows the sender.
Handle<Friend> senderOf(const GameInvitationData& invitation) {
  const MainApp& core = *MainApp::m_mainApp;
  const auto buddy = core.FriendStore.GetFriendByJabberId(invitation.Sender());
  return buddy ? buddy : core.nearByFriendStore.GetFriendByJabberId(invitation.Sender());
}

Handle<Texture> pictureOf(const Handle<Friend>& player) {
  return player ? ImageCache::textureOf(player->AvatarImage.own()) : nullptr;
}

Handle<Texture> inviterFace(const GameInvitationData& invitation) {
  const auto picture = pictureOf(senderOf(invitation));
  return picture ? picture : Texture::named(Friend::DEFAULT_FILE_PATH_MALE);
}

void askForPicture(const GameInvitationData& invitation) {
  const auto sender = senderOf(invitation);
  if (!sender) return;
  // Three cases follow: an unknown sender is left alone, a known one without a picture has it
  // requested, and one with a picture becomes the opponent's picture. The last is skipped during a
  // match, because opponentPicTex2D would otherwise change to somebody who isn't at the table.
  const auto picture = pictureOf(sender);
  if (!picture)
    MainApp::m_mainApp->requestVCardImage(*sender);
  else if (navigator().currentScreen != GAMEPLAY_SCREEN)
    MainApp::m_mainApp->opponentPicTex2D = picture;
}

Challenger challengerOf(const GameInvitationData& invitation) {
  const auto sender = senderOf(invitation);
  const std::string& name = invitation.SenderName();
  // The name is tried at 10 first and kept whole if that changes nothing. Only a longer one is
  // cut, at 8 with two dots, so that a name just over 8 isn't shortened for no gain.
  return {.name = shorten(name, 10) == name ? name : shorten(name, 8, ".."),
          .level = sender ? sender->Level() : 0,
          .face = inviterFace(invitation),
          .game = wordsOf(invitation.GameType()).name,
          .bet = invitation.BootValue()};
}

// The comparison is strict: with a MinBetValue of 100, a player with exactly 100 chips gets false
// and one with 101 gets true.
bool hasChipsToPlay() { return MainApp::m_mainApp->chips() > AppSettings::Instance().MinBetValue; }

void replyTo(const Handle<GameInvitationData>& invitation, bool accept) {
  // The mode is set before the answer goes out, so it is in place for whatever the answer sets
  // off. During a match it is left alone, since reportEndOfSession and others still read these
  // statics for the running game.
  if (accept && navigator().currentScreen != GAMEPLAY_SCREEN) {
    GameManager::isFreestyle = invitation->isFreeStyleMode();
    GameManager::gameMode = invitation->GameType();
  }
  MainApp::m_mainApp->answerInvitation(invitation, accept);
}

// --- Rules

void showRulesOfScreen(DialogView& view, DialogContent content) {
  // The caller's content keeps its answers and cross; only heading, text and symbol are filled in
  // here. The campaign screen without a level record falls through to the general rules.
  const auto screen = navigator().currentScreen;
  const auto level = navigator().singlePlayerCampaignInfoRecievedFromUI;
  if (screen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN && level) {
    content.heading = level->gameModeName;
    content.text = goalOf(*level);
    content.symbol = "star";
    view.showLevelRules(content, "Level Number " + std::to_string(level->levelNumber));
  } else {
    content.heading = "RULES";
    view.showRules(content, pageOf(screen));
  }
}

// --- What a dialog has hidden or stopped

void showSettingsAgain() {
  const auto panels = OutGameUIGoverner::m_OutGameUIGoverner;
  if (panels && navigator().currentScreen == SETTING_SCREEN) panels->ReturnSettinScreen()->setActive(true);
}

void hideLevelResult() {
  // Both the governor and its panel may be missing, and then there is nothing to hide.
  const auto hud = InGameUIGoverner::m_InGameUIGoverner;
  if (const auto result = hud ? hud->ReturnOnWinOnLoosePanel() : Ref<Object>()) result->setActive(false);
}

// The first time the rules open the level; later they were asked for on the pause screen, which comes back.
void continueLevelAfterRules() {
  const auto screens = InGameUIGoverner::m_InGameUIGoverner;
  const auto campaign = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  const auto tourney = CashTourneyUI::m_CashTourneyUI;
  // A screen counts only if its governor exists too, so the pointer used further down is known to
  // be set.
  const bool inCampaign = navigator().currentScreen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN && campaign;
  const bool inTourney = navigator().currentScreen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY && tourney;
  if (!screens || !(inCampaign || inTourney)) return;
  // The flag has to be read before it is set below. In a campaign level it is false the first
  // time, which keeps the pause screen hidden, and true on later calls, which brings the pause
  // screen back.
  if (const auto pause = screens->ReturnPauseScreen())
    pause->setActive(campaign && campaign->ReturnIsShownFirstDialog());
  // A tourney ends here; the call that resumes the game belongs to the campaign alone.
  if (inTourney) return tourney->SetIsFirstDialogShown(true);
  campaign->SetIsFirstDialogShown(true);
  campaign->ResumeGameOnStartAfterPopPup();
}

// --- Leaving

void LogAnalyticsEventOnPauseMenu(const std::string& nextStep) {
  const auto director = navigator().gameManagerScript;
  analytics().event("Pause_Menu", {{"Next_step", nextStep},
                                   {"Game_mode", director ? director->GetGameModeStringName() : ""}});
}

void reportEndOfSession() {
  // Reading the timer also stops it. A result of 0 means there is no practice time to report, so
  // no event is sent.
  const double practised = toDouble(TimeHelper::getInstance().stopTimer(TimerType::PracticeSessionMainMenu));
  if (practised != 0)
    analytics().event("Practice_Session-Main_Menu",
                      {{"timeSpentOnPracticeSession", sessionLength(practised)}});
  // The event's name follows isFreestyle as it stands now, so call this before the flag is set for
  // another match. Every mode but freestyle ends the black-and-white event.
  analytics().endTimedEvent(GameManager::isFreestyle ? "GamePlay_Freestyle_Length"
                                                     : "GamePlay_BlackAndWhite_Length");
}

// The controller learns the table's id only with the first turn, so the model is asked.
bool leaveControlledTable() {
  const CarromGame* table = CarromGame::getInstance();
  if (!table || !CarromViewController::getInstance()) return false;
  MainApp::m_mainApp->getAppDelegate().leaveTable(std::string(table->getTableId()));
  return true;
}

void endPlaying() {
  if (const auto shell = MainApplication::mApp) shell->isGamePlaying = false;
}

void openLink(const std::string& url, AdminMsgData::EurlType type) {
  // The empty address is tested before the type, so it is reported as an error even for a message
  // of type NONE. A NONE with an address is ignored silently.
  if (url.empty()) return analytics().error("ADMIN_MSG", "URL_NULL");
  if (type == AdminMsgData::EurlType::NONE) return;
  Platform& device = Platform::get();
  // openChecked applies the limit to web and store pages; when it returns false, the platform is
  // told about the address that didn't open.
  if (!device.webView->openChecked(url, WebView::Allowed::kWebAndStore)) device.linkNotOpened(url);
}

}  // namespace carrom
