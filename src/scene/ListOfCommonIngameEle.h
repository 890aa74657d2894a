/*
 * Names the shared HUD objects once, in a macro that is expanded in two places. Here each line
 * becomes a field; in `InGameUIGoverner` it becomes a getter that reads this field through the
 * static reference to the list. A name and its getter therefore can't drift apart, and a new
 * object needs one new line. The fields start empty, so whoever builds the layout has to fill them
 * before a HUD reads them.
 */
#pragma once

#include "ui/Script.h"

namespace engine {
// A declaration is enough, since the list only holds a reference to a text.
class Text;
}

// What the HUDs of all kinds of games share, a line each: its name in the list, and the operation by which
// `InGameUIGoverner` hands it out.
#define CARROM_IN_GAME_ELEMENTS(ELEMENT)                                    \
  ELEMENT(PowerStrikerGameObj, ReturnPowerStrikerGameObj)                   \
  ELEMENT(NameOfModeGameObj, ReturnNameOfModeGameObj)                       \
  ELEMENT(BaseImageForDisplayGameObj, ReturnBaseImageForDisplayGameObj)     \
  ELEMENT(MenuButtonGameObj, ReturnMenuButtonGameObj)                       \
  ELEMENT(PauseButtonGameObj, ReturnPauseButtonGameObj)                     \
  ELEMENT(IngameMenuOpenGameObj, ReturnIngameMenuOpenGameObj)               \
  ELEMENT(GeneralLeftMenuItemGameObj, ReturnGeneralLeftMenuItemGameObj)     \
  ELEMENT(BaseImageForDisplayOppGameObj, ReturnBaseImageForDisplayOpp)      \
  ELEMENT(ChatButtonGameObj, ReturnChatButton)                              \
  ELEMENT(ChatScreenObj, ReturnChatScreen)                                  \
  ELEMENT(ProfileScreenObj, ReturnProfileScreen)                            \
  ELEMENT(PauseScreenGameObj, ReturnPauseScreen)                            \
  ELEMENT(IngameFriendInvitesScreenGameObj, ReturnIngameFriendInviteScreen) \
  ELEMENT(InviteScreenButtonGameObj, ReturnInviteScreenButtonGameObj)       \
  ELEMENT(TopLayerObj, ReturnTopLayer)                                      \
  ELEMENT(OnBoardingGameObj, ReturnOnBoardingGameObjct)                     \
  ELEMENT(ChatButtonOffGameObj, ReturnChatOffButton)                        \
  ELEMENT(OnWinOnLooseGameObj, ReturnOnWinOnLoosePanel)                     \
  ELEMENT(BackButtonSingleplayer, ReturnBackButtonIngame)                   \
  ELEMENT(cashTourneyResultGameObj, ReturnCashTourneyResultPanel)           \
  ELEMENT(cashTourneyMyScoreGameObj, ReturnCashTourneyMyScorePanel)         \
  ELEMENT(bonusObj, ReturnBonusPanel)                                       \
  ELEMENT(SoundOnGameObj, ReturnSoundOn)                                    \
  ELEMENT(SoundOffGameObj, ReturnSoundOff)                                  \
  ELEMENT(VibrateOnGameObj, ReturnVibrateOn)                                \
  ELEMENT(VibrateOffGameObj, ReturnVibrateOff)                              \
  ELEMENT(MainPanelForMenuGameObj, ReturnMainPanelForMenu)                  \
  ELEMENT(RefPanelForMenuGameObj, ReturnRefPanelForMenu)                    \
  ELEMENT(winOverlay, ReturnWinOverlayScreen)                               \
  ELEMENT(EventLeaderBoardObj, ReturnEventLeaderBoardScreen)                \
  ELEMENT(rulesPanelObj, ReturnRulesScreen)                                 \
  ELEMENT(timerScreenObj, ReturnTimerScreen)

namespace carrom {

// The objects that stand around a board. They come and go with each visit to one, and are hidden until a HUD
// shows them.
class ListOfCommonIngameEle : public Component {
 public:
  static inline Ref<ListOfCommonIngameEle> m_ListOfCommonIngameEle;

  // The list registers itself as it is constructed, so the look-ups go to the one built last.
  ListOfCommonIngameEle() { m_ListOfCommonIngameEle = this; }

#define CARROM_FIELD(name, getter) Ref<Object> name;
  // `ELEMENT(bonusObj, ReturnBonusPanel)` gives `Ref<Object> bonusObj;` here and leaves the
  // getter's name unused. The label below stands outside the macro because its type is a text,
  // while each line of the macro makes an `Object`.
  CARROM_IN_GAME_ELEMENTS(CARROM_FIELD)
#undef CARROM_FIELD
  Ref<engine::Text> NameOfModeLabel;  // in `NameOfModeGameObj`
};

}  // namespace carrom
