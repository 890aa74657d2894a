/*
 * Turns each screen change of the navigator into what is visible: the lobby, the surroundings of a
 * board, or a note to an open matchmaking panel. The slow parts run as sequences under two names,
 * "hud" for the board's surroundings and "music" for fades. Starting a new one stops the one that
 * runs under the same name, so the latest request wins.
 */
#include "scene/CanvasScript.h"

#include "engine/system/Sound.h"
#include "engine/widgets/Text.h"
#include "records/AppSettings.h"
#include "scene/versus/MatchMakingScriptNew.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/navigation/OutGameUIGoverner.h"
#include "social/InvitationReceived.h"
#include "ui/Late.h"

namespace carrom {

ScreenSwitcherScript& CanvasScript::MainNavigator() { return *MainApplication::screenSwitcher; }

void CanvasScript::onCreate() {
  subscriptions += MainNavigator().OnScreenChange.listen(
      [this](screenItendifier screen) { ExecuteOnScreeChanged(screen); });
  // The order of this list becomes the order among the siblings, so MsgDialog ends up last.
  for (const auto& object : {CommonScreenGameObj, DialogManager, AlertScreenGameObj, MsgDialog})
    object->moveToLast();
  DialogManager->setActive(true);
  CommonScreenGameObj->setActive(true);
}

// The navigator may have chosen its screen before the subscription was made, so the current one is
// applied without waiting for a change.
void CanvasScript::onStart() { ExecuteOnScreeChanged(MainNavigator().currentScreen); }

void CanvasScript::ExecuteOnScreeChanged(screenItendifier screen) {
  SwitchTo = screen;
  SwitchToScreen();
}

void CanvasScript::SwitchToScreen() {
  const ScreenRow::Side side = rowOf(SwitchTo).side;
  if (side != ScreenRow::kNone) stopSequences("hud");  // of a board that the player has left meanwhile
  switch (side) {
    case ScreenRow::kOut:
      BgCanvas->setActive(true);
      SwitchToOutgameUI();
      break;
    case ScreenRow::kIn:
      BgCanvas->setActive(false);
      OutGameUI->setActive(false);
      start(SwitchIngameUi(), "hud");
      break;
    case ScreenRow::kMatchmaking: {
      const auto panels = OutGameUIGoverner::m_OutGameUIGoverner;
      const auto panel = panels ? panels->ReturnMatchMakingObj() : Ref<Object>();
      // An open panel stays as it is and learns that an opponent was found. Without one, the lobby
      // is brought up as for any outside screen.
      if (panel && panel->active()) {
        panel->get<MatchMakingScriptNew>()->OpponentFound();
      } else {
        BgCanvas->setActive(true);
        SwitchToOutgameUI();
      }
      break;
    }
    case ScreenRow::kNone:
      break;
  }
  PreviousScreen = SwitchTo;
}

void CanvasScript::SwitchToOutgameUI() {
  // SwitchIngameUi() destroys the lobby, so it is built again on the first return from a board and
  // reused between lobby screens.
  if (OutGameUI->childCount() == 0) instantiate("OutGameUI", OutGameUI);
  OutGameUI->setActive(true);
  OutGameUI->child(0)->setActive(true);
  InGameUI->setActive(false);
  MainNavigator().SetOnBoarding(false);
  OutGameUI->child(0)->get<OutGameUIGoverner>()->Init();
}

// What stands around a board looks up the board's objects, which take these frames to be there.
Sequence CanvasScript::SwitchIngameUi() {
  InGameUI->setActive(false);
  MainNavigator().SetOnBoarding(SwitchTo == screenItendifier::ONBOARDING_SCREEN);
  for (int i = 0; i < 3; ++i) co_await frameEnd();
  InGameUI->setActive(true);
  // The lobby goes only after the board's widgets are shown. If the player leaves within the three
  // frames, the "hud" sequence is stopped and the lobby stays.
  if (const auto built = ReturnOutGameUI()) built->destroy();
}

Ref<Object> CanvasScript::ReturnOutGameUI() const {
  return OutGameUI->childCount() > 0 ? OutGameUI->child(0) : Ref<Object>();
}
Ref<DialogManagerUI> CanvasScript::ReturnDialogManagerScript() const {
  return DialogManager->get<DialogManagerUI>();
}
Ref<InvitationReceived> CanvasScript::ReturnInvitationScript() const {
  return CommonScreenGameObj->child(0)->get<InvitationReceived>();
}

void CanvasScript::SetLoadingPanel(const std::string& text) {
  const auto state = MainNavigator().GetAlertScreenState();
  Object& overlay = *AlertScreenGameObj;
  const auto show = [&](const char* name, bool shown) {
    Object& box = *overlay.child(name);
    box.setActive(shown);
    if (shown) box.child("Text")->get<Text>()->text = text;
  };
  constexpr float kPatience = 0.2f;  // a shorter wait needs no sign
  // The delay is set before the overlay is switched on below: 0.2 seconds for loading, none for an
  // alert.
  overlay.get<Late>()->delay = state == AlertScreenState::LOADING ? kPatience : 0;
  show("Alert", state == AlertScreenState::ALERT);
  show("Loading", state == AlertScreenState::LOADING);
  overlay.setActive(state != AlertScreenState::NONE);
}

// --- Music

void CanvasScript::StartInGameMusic() { changeMusic(SoundManager::InGameMusic, kFadeRate); }
void CanvasScript::StartOutGameMusic() { changeMusic(SoundManager::OutGameMusic, kFadeRate); }
void CanvasScript::StartMusic(float rate) { changeMusic(music->clip, rate); }
void CanvasScript::AssignAudioClip(const std::string& clip) { music->clip = clip; }

void CanvasScript::changeMusic(const std::string& clip, float rate) {
  stopSequences("music");
  start(fadeMusic(clip, rate), "music");
}

// From the volume that there is, so that one fade can follow another at any time.
Sequence CanvasScript::fadeMusic(std::string clip, float rate) {
  co_await frameEnd();
  // The same clip skips the fade-out and only rises from its present volume. An empty clip fades
  // out and stays silent.
  if (music->clip != clip) {
    co_await DeacreaseSoundGradually(rate);
    AssignAudioClip(clip);
  }
  if (!clip.empty() && AppSettings::Instance().IsGameSoundEnabled()) co_await IncreaseSoundGradually(rate);
}

Sequence CanvasScript::DeacreaseSoundGradually(float rate) {
  // Half a step of margin absorbs rounding: from 1 at a rate of 0.1 this takes ten steps, about a
  // second. A disabled source skips the loop.
  for (; music->enabled() && music->volume > rate / 2; music->volume -= rate) co_await realSeconds(kFadeStep);
  music->setEnabled(false);
  music->volume = 0;
}

Sequence CanvasScript::IncreaseSoundGradually(float rate) {
  music->setEnabled(true);
  // From 0 at a rate of 0.1 the loop takes nine steps to 0.9, and the last rise is the exact 1
  // below.
  for (; music->volume < 1 - rate * 1.5f; music->volume += rate) co_await realSeconds(kFadeStep);
  music->volume = 1;
}

void CanvasScript::StopMusic() {
  stopSequences("music");
  music->setEnabled(false);
  // With the clip cleared, StartMusic() has nothing to fade in until another is assigned.
  music->clip.clear();
  music->volume = 0;
}

void CanvasScript::OnSoundChange() {
  const bool wanted = AppSettings::Instance().IsGameSoundEnabled();
  stopSequences("music");
  // The setting takes effect without a fade. The clip follows from the screen, not from what
  // played before, so switching on during a campaign level brings the board's music.
  const bool inLevel = MainNavigator().currentScreen == screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN;
  music->setEnabled(false);
  AssignAudioClip(inLevel ? SoundManager::InGameMusic : SoundManager::OutGameMusic);
  music->volume = wanted ? 1 : 0;
  music->setEnabled(wanted);
}

}  // namespace carrom
