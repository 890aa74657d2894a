#pragma once

#include "shell/ScreenSwitcherScript.h"

namespace engine {
class SoundSource;
class Text;
}  // namespace engine

namespace carrom {

class InvitationReceived;

// The root of all widgets. It follows the navigator: the lobby with its panels, or what stands around a
// board; and it plays the music, which fades in steps of a tenth of a second.
class CanvasScript : public Component {
 public:
  static inline Ref<CanvasScript> m_CanvasScript;

  CanvasScript() { m_CanvasScript = this; }

  // Set with the layout.
  Ref<Object> BgCanvas;
  Ref<Object> DialogManager, MsgDialog, AlertScreenGameObj, CommonScreenGameObj;
  Ref<Object> InGameUI, OutGameUI;  // hold what is built when it is needed
  Ref<engine::SoundSource> music;

  screenItendifier SwitchTo = screenItendifier::MAIN_SCREEN;

  void SetLoadingPanel(const std::string& text);  // as the navigator's alert state says
  Ref<Object> ReturnAlertScreen() const { return AlertScreenGameObj; }
  Ref<DialogManagerUI> ReturnDialogManagerScript() const;
  Ref<InvitationReceived> ReturnInvitationScript() const;
  Ref<GameManager> ReturGamemanagerScript() const { return MainNavigator().gameManagerScript; }
  Ref<Object> ReturnOutGameUI() const;  // none while it isn't built

  void OnSoundChange();  // the player switched the sound on or off
  void StartInGameMusic() { changeMusic("InGameMusic"); }
  void StartOutGameMusic() { changeMusic("OutGameMusic"); }
  void StopMusic_() { changeMusic(""); }
  void StopMusicOnWinOrLoose() { changeMusic(""); }
  void StopMusic();  // at once

 protected:
  void onCreate() override;
  void onStart() override;

 private:
  static ScreenSwitcherScript& MainNavigator();
  void SwitchToScreen();
  void SwitchToOutgameUI();
  Sequence SwitchIngameUi();
  void changeMusic(const std::string& clip);
  Sequence fadeMusic(std::string clip);
};

}  // namespace carrom
