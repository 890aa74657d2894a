#include "scene/CanvasScript.h"

#include "engine/Sound.h"
#include "engine/Text.h"
#include "records/AppSettings.h"
#include "scene/MatchMakingScriptNew.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"
#include "shell/OutGameUIGoverner.h"
#include "social/InvitationReceived.h"

namespace carrom {

ScreenSwitcherScript& CanvasScript::MainNavigator() { return *MainApplication::screenSwitcher; }

void CanvasScript::onCreate() {
  subscriptions += MainNavigator().OnScreenChange.listen([this](screenItendifier screen) {
    SwitchTo = screen;
    SwitchToScreen();
  });
  for (const auto& object : {CommonScreenGameObj, DialogManager, AlertScreenGameObj, MsgDialog})
    object->moveToLast();
  DialogManager->setActive(true);
  CommonScreenGameObj->setActive(true);
}

void CanvasScript::onStart() {
  SwitchTo = MainNavigator().currentScreen;
  SwitchToScreen();
}

void CanvasScript::SwitchToScreen() {
  switch (rowOf(SwitchTo).side) {
    case ScreenRow::kOut:
      BgCanvas->setActive(true);
      SwitchToOutgameUI();
      break;
    case ScreenRow::kIn:
      BgCanvas->setActive(false);
      OutGameUI->setActive(false);
      start(SwitchIngameUi());
      break;
    case ScreenRow::kMatchmaking: {
      const auto panels = OutGameUIGoverner::m_OutGameUIGoverner;
      const auto panel = panels ? panels->ReturnMatchMakingObj() : Ref<Object>();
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
}

void CanvasScript::SwitchToOutgameUI() {
  if (OutGameUI->childCount() == 0) instantiate("OutGameUI", OutGameUI);
  OutGameUI->setActive(true);
  OutGameUI->child(0)->setActive(true);
  InGameUI->setActive(false);
  OutGameUI->child(0)->get<OutGameUIGoverner>()->Init();
}

// What stands around a board looks up the board's objects, which take these frames to be there.
Sequence CanvasScript::SwitchIngameUi() {
  InGameUI->setActive(false);
  for (int i = 0; i < 3; ++i) {
    co_await frameEnd();
    if (rowOf(MainNavigator().currentScreen).side != ScreenRow::kIn) co_return;
  }
  InGameUI->setActive(true);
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
  const auto show = [&](int box, bool shown) {
    overlay.child(box)->setActive(shown);
    if (shown) overlay.child(box)->child(0)->get<Text>()->text = text;
  };
  show(1, state == AlertScreenState::ALERT);
  show(2, state == AlertScreenState::LOADING);
  overlay.setActive(state != AlertScreenState::NONE);
}

// --- Music

void CanvasScript::changeMusic(const std::string& clip) {
  stopSequences("music");
  start(fadeMusic(clip), "music");
}

Sequence CanvasScript::fadeMusic(std::string clip) {
  constexpr float kStep = 0.1f;  // of volume, and seconds
  co_await frameEnd();
  if (music->clip != clip) {
    for (; music->enabled() && music->volume > kStep / 2; music->volume -= kStep) co_await seconds(kStep);
    music->setEnabled(false);
    music->volume = 0;
    music->clip = clip;
  }
  if (clip.empty() || !AppSettings::Instance().IsGameSoundEnabled()) co_return;
  music->setEnabled(true);
  for (; music->volume < 1 - kStep / 2; music->volume += kStep) co_await seconds(kStep);
  music->volume = 1;
}

void CanvasScript::StopMusic() {
  stopSequences("music");
  music->setEnabled(false);
  music->clip.clear();
  music->volume = 0;
}

void CanvasScript::OnSoundChange() {
  const bool wanted = AppSettings::Instance().IsGameSoundEnabled();
  stopSequences("music");
  music->clip = MainNavigator().currentScreen == screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN
                    ? "InGameMusic"
                    : "OutGameMusic";
  music->volume = wanted ? 1 : 0;
  music->setEnabled(wanted);
}

}  // namespace carrom
