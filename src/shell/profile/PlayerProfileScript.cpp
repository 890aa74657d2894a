/*
 * Fills a player's card from the user's own record or from the opponent seated at the table; both
 * go through show(), which also notes whose card it is. That flag decides which news counts: a
 * change of the user's record redraws only their own card, and a downloaded picture goes only to
 * the opponent's. Enabling the card loads the user's data again, so the opponent has to be asked
 * for after the card is shown.
 */
#include "shell/profile/PlayerProfileScript.h"

#include <cmath>

#include "app/MainApp.h"
#include "base/Text.h"
#include "match/CarromPlayer.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/NumberFormatter.h"
#include "scene/Faces.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/lobby/LobbyParts.h"
#include "shell/navigation/Tap.h"

namespace carrom {
namespace {

void write(const Ref<Text>& label, std::string text) {
  if (label) label->text = std::move(text);
}

// A negative count becomes 0. With that, and with no losses handled apart, the sum that
// winPercentage divides by is above 0.
int countIn(const std::string& text) { return std::max(toInt(text), 0); }

bool inMatch() { return rowOf(navigator().currentScreen).side == ScreenRow::kIn; }

}  // namespace

void PlayerProfileScript::onCreate() {
  if (!BackButton) return;
  BackButton->setActive(true);
  BackButton->setLocalScale(1.1f);
}

void PlayerProfileScript::onEnable() {
  // Subscribed on every enabling because onDisable ends these; a hidden card hears no news.
  if (const auto shell = MainApplication::mApp)
    news_ += shell->onUpdateUserInMainApplicationRecieved.listen(
        [this] { HandleUpdateUserInMainApplicationRecieved(); });
  if (const auto app = MainApp::m_mainApp)
    news_ += app->OnOpponentImageDownloadedSuccess.listen([this] {
      if (!isMine && MyPic) MyPic->texture = opponentFace();
    });
  SetDisplayData();
}

void PlayerProfileScript::HandleUpdateUserInMainApplicationRecieved() {
  if (isMine) SetDisplayData();
}

// --- What the card says

std::string PlayerProfileScript::winPercentage(int wins, int losses) {
  if (losses == 0) return wins == 0 ? " 0" : " 100";
  const float won = static_cast<float>(wins), all = won + static_cast<float>(losses);
  // 3 wins and 5 losses make 37.5, written as 38; 1 win and 7 losses make 12.5, written as 12.
  return std::to_string(std::lrint(won / all * 100));  // halves go to the even neighbour
}

void PlayerProfileScript::show(const Record& record, bool mine) {
  isMine = mine;
  progress_ = clamp01(static_cast<float>(record.xpPercent) / 100);
  if (LevelIndicator) LevelIndicator->setFill(progress_);
  // Comes after progress_ is set, since it moves the slider to that value.
  OnSliderMoved();
  write(MyName, record.name);
  write(MyLevel, std::to_string(record.level));
  write(MyXP, writeDecimal(record.xpPercent) + "%");
  write(MyChips, NumberFormatter::FormatLongNumber(record.chips));
  write(GameWon, std::to_string(countIn(record.wins)));
  write(WinStreak, std::to_string(countIn(record.streak)));
  write(PotScored, std::to_string(countIn(record.pots)));
  write(WinPercentage, winPercentage(countIn(record.wins), countIn(record.losses)));
  if (MyPic) MyPic->texture = mine ? myFace() : opponentFace();
  // The parent of each value's label is its tile, so the caption and the icon go with the number.
  for (const auto& own : {MyDiamonds, Achievements})
    if (own) own->object().parent()->setActive(mine);
}

void PlayerProfileScript::SetDisplayData() {
  const auto user = shownUser();
  if (!user) return;
  show({user->FriendName(), user->Level(), static_cast<double>(user->xpNextLevel()), user->Money(),
        user->Wins(), user->Loses(), user->WinStreak(), user->PotScored()},
       true);
  write(MyDiamonds, NumberFormatter::FormatLongNumber(user->gems()));
  write(Achievements, std::to_string(AppSettings::GetValueOrDefault<int>(AppData::ACHIEVEMENT_COUNT, 0)));
  if (user->Level() == 3) tellOnce(AppData::REACHED_LEVEL_3, "Reached_Level_3 ");
  if (user->Level() == 10) tellOnce(AppData::REACHED_LEVEL_10, "Reached_Level_10 ");
}

void PlayerProfileScript::SetOppDisplayData() {
  const auto player = seatedPlayer(false);
  if (!player) return;
  // show() uses whatever picture there is now; one that arrives later is put in by the listener
  // from onEnable.
  if (!core().opponentPicTex2D) GetOpp();
  show({player->contact->FriendName(), toInt(player->getPlayerLevel(), 1), toDouble(player->xpPercent),
        player->totalChips, player->gamewon, player->gameloss, player->winstreak, player->queenpot},
       false);
}

void PlayerProfileScript::GetOpp() {
  const auto player = seatedPlayer(false);
  if (!player) return;
  core().opponentPlayer = player;
  core().SetOppImage();
}

// --- What the player does

void PlayerProfileScript::OnSliderMoved() {
  // The comparison stops a loop: if setValue reports a change, this method is called again and
  // finds both values equal.
  if (MyXpSlider && MyXpSlider->value() != progress_) MyXpSlider->setValue(progress_);
}

void PlayerProfileScript::OnStoreButtonClicked() {
  if (inMatch()) return;
  navigator().SwitchToStoreV2();
  object().setActive(false);
}

void PlayerProfileScript::OnBackPressed() {
  // Called for its sound; with no gates it doesn't hold anything back.
  tapped();
  if (!inMatch()) return navigator().onProfileBackPressed();
  if (const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor)
    hud->OnCrossprofileClicked();
}

}  // namespace carrom
