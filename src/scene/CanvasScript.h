#pragma once

#include "shell/navigation/ScreenSwitcherScript.h"

namespace engine {
class Camera;
class SoundSource;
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

  screenItendifier SwitchTo = screenItendifier::MAIN_SCREEN;        // the screen to show
  screenItendifier PreviousScreen = screenItendifier::MAIN_SCREEN;  // the last one that was shown

  void SetLoadingPanel(const std::string& text);  // as the navigator's alert state says
  Ref<Object> ReturnAlertScreen() const { return AlertScreenGameObj; }
  Ref<DialogManagerUI> ReturnDialogManagerScript() const;
  Ref<InvitationReceived> ReturnInvitationScript() const;
  Ref<GameManager> ReturGamemanagerScript() const { return MainNavigator().gameManagerScript; }
  Ref<Object> ReturnOutGameUI() const;  // none while it isn't built

  void OnSoundChange();  // the player switched the sound on or off
  // What plays fades out, then the other piece fades in. A newer fade takes the place of one that runs.
  void StartInGameMusic();
  void StartOutGameMusic();
  void StopMusic_() { StopMusic(kFadeRate); }
  void StopMusicOnWinOrLoose() { StopMusic(kFadeRate); }
  void StopMusic(float rate) { changeMusic("", rate); }  // by that much of the volume in each step
  void StopMusic();                                      // at once

  void StartMusic(float rate);  // fades the assigned clip in
  void AssignAudioClip(const std::string& clip);
  void OpenFacebookAdminMessage(const std::string& /*message*/) {}
  screenItendifier ReturnPreviousScreen() const { return PreviousScreen; }
  Ref<engine::Camera> ReturnCameraForCanvas() const { return {}; }  // widgets are painted without one

 protected:
  void onCreate() override;
  void onStart() override;

 private:
  static constexpr float kFadeRate = 0.1f;
  static constexpr float kFadeStep = 0.1f;  // seconds, also of a paused game

  static ScreenSwitcherScript& MainNavigator();
  void ExecuteOnScreeChanged(screenItendifier screen);
  void SwitchToScreen();
  void SwitchToOutgameUI();
  Sequence SwitchIngameUi();
  void changeMusic(const std::string& clip, float rate);
  Sequence fadeMusic(std::string clip, float rate);
  Sequence DeacreaseSoundGradually(float rate);
  Sequence IncreaseSoundGradually(float rate);
};

}  // namespace carrom
