/*
 * Turns a panel between picture and score by alpha tweens, and lays notices over it. A tap only
 * starts a fade; the handler for the end of that fade looks at the alpha that was reached and, if
 * the face has gone, flips to the other one. currentObj follows each flip, so that a notice can
 * bring back the face it covered. A notice raises isFoulAnimating, by which handlers tell its
 * fades from flips. The rows of pieces are drawn from counts that setVariables must have taken
 * before.
 */
#include "scene/legacy/rotateProfile.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "board/CarromBoardScript.h"
#include "board/handScript.h"
#include "board/restrictYDirection.h"
#include "engine/system/Input.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Tween.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/TimeHelper.h"
#include "scene/GameManager.h"
#include "shell/legacy/SmallComponents.h"

namespace carrom {

namespace {

TweenAlpha& fading(const Ref<Object>& face) { return *face->get<TweenAlpha>(); }

// The time is cut to whole seconds first, so 4.9 is looked up as 4.
std::string convertToRequiredTime(const std::string& seconds) {
  return bucket(std::floor(toDouble(seconds)), {{-1, "30 +"}, {4, "0-5"}, {9, "5-10"}, {29, "10-30"}},
                "30 +");
}

// A count of 3 shows the first three pieces and hides the rest. An empty place is passed over
// without using up the count.
void showRow(const rotateProfile::Row& row, int count, const char* texture) {
  for (const Ref<Object>& piece : row) {
    if (!piece) continue;
    const bool shown = count-- > 0;
    piece->setActive(shown);
    piece->get<Picture>()->texture = Texture::named(texture);
    const auto growing = piece->get<TweenScale>();
    if (growing && shown) growing->play();
    // Back to its start, so that the piece grows again when it is next shown.
    if (growing && !shown) growing->setFactor(0);
  }
}

}  // namespace

// --- The faces

void rotateProfile::fade(const Ref<Object>& face, bool in) { fading(face).play(in != (face == profilePic)); }

// The new face starts transparent. For the picture that is the far end of its tween, factor 1,
// from which fade plays backward; the others start at 0 and play forward.
void rotateProfile::flip(const Ref<Object>& from, const Ref<Object>& to) {
  from->setActive(false);
  to->setActive(true);
  fading(to).setValue(0);
  fading(to).setFactor(to == profilePic ? 1 : 0);
  currentObj = to;
  fade(to, true);
}

void rotateProfile::onProfileRotationFinished() {
  // Two ends are no flips: that of a fade for a notice, whose flag is used up here, and that of a
  // fade which has brought the picture in.
  if (std::exchange(isFoulAnimating, false) || fading(profilePic).value() > 0.1f) return;
  flip(profilePic, GameManager::isFreestyle ? freeStyleObj : blackWhiteObj);
}

void rotateProfile::onFreeStyleRotationFinished() {
  if (!std::exchange(isFoulAnimating, false) && fading(freeStyleObj).value() <= 0)
    flip(freeStyleObj, profilePic);
}

void rotateProfile::onBlackWhiteRotationFinished() {
  // At alpha 0 the pieces have gone and the picture follows; above it they have just come in, and
  // the rows are drawn.
  if (fading(blackWhiteObj).value() <= 0)
    flip(blackWhiteObj, profilePic);
  else
    playBlackWhiteAnim();
}

void rotateProfile::AnimateProfileScore() {
  if (gameManagerScript->handScriptRef->isCurrentPlayer)
    fade(profilePic, false);
  else
    openProfile();
}

// --- The rows of pieces

void rotateProfile::setVariables() {
  tempPlayerOneWhiteCount = restrictYDirection::tempPlayerOneWhiteCount;
  tempPlayerTwoBlackCount = restrictYDirection::tempPlayerTwoBlackCount;
}

void rotateProfile::playBlackWhiteAnim() {
  // White belongs to side one, so the board's side decides which row gets which colour and count.
  const bool white = gameManagerScript->carromBoardScript->isSideOne;
  showRow(white ? myCarromMen : opponentCarromMen, tempPlayerOneWhiteCount, whiteCarromMenTexture);
  showRow(white ? opponentCarromMen : myCarromMen, tempPlayerTwoBlackCount, blackCarromMenTexture);
}

void rotateProfile::resetVariables() {
  tempPlayerOneWhiteCount = tempPlayerTwoBlackCount = 0;
  playBlackWhiteAnim();
}

void rotateProfile::OnBlackWhiteAnimFinished() {
  // The second flag is only used up when no notice was running, so a notice doesn't cost the
  // pieces their way back to the picture.
  if (!std::exchange(isFoulAnimating, false) && std::exchange(isProfilePicClicked, false))
    start(WaitAndDeactiveBlackscore());
}

Sequence rotateProfile::WaitAndDeactiveBlackscore() {
  co_await seconds(1.5f);
  // The end of this fade reaches onBlackWhiteRotationFinished, which flips to the picture.
  onBlackWhiteClicked();
}

Sequence rotateProfile::WaitAndDeactiveScore() {
  co_await seconds(2);
  scoreFloatingLabel->get<Text>()->setAlpha(1);
  scoreFloatingLabel->setActive(false);
}

// --- Notices

Sequence rotateProfile::notice(Ref<Object> shown) {
  // The first pass brings the notice and takes the face away, the second does the reverse. The
  // flag is raised in both, because the end of the first fade may have cleared it.
  for (const bool comes : {true, false}) {
    isFoulAnimating = true;
    fade(shown, comes);
    fade(currentObj, !comes);
    if (comes) co_await seconds(2);
  }
}

void rotateProfile::ResetTween() {
  isFoulAnimating = false;
  for (const auto& shown : {TimeUpObj, QueenCoverObj, foulObj}) {
    fading(shown).setEnabled(false);
    fading(shown).setFactor(0);
    fading(shown).setValue(0);
  }
  // Until onStart has run there is no current face.
  if (currentObj) fade(currentObj, true);
  tryingToReconnectObj->setActive(false);
}

void rotateProfile::activateDoubleTap() {
  // From the middle of its tween on, the picture is more gone than shown, and the hint is left
  // out.
  if (fading(profilePic).factor() >= 0.5f) return;
  doubleTapObj->setActive(true);
  fading(doubleTapObj).restart();
}

void rotateProfile::showChatBubble(const std::string& jidStr, const std::string& message) {
  constexpr std::size_t kLongest = 128;  // characters; one of just that length gets its dots too
  const CarromGame* game = CarromGame::getInstance();
  if (!game || game->isOpponentChatBlocked || MainApp::m_mainApp->isCurrentUser(jidStr)) return;
  // A text of 127 characters equals its cut and is shown whole; one of 128 doesn't.
  const bool isShort = shorten(message, kLongest - 1) == message;
  chatBubble->getBelow<Text>()->text = isShort ? message : shorten(message, kLongest) + "...";
  chatBubble->setActive(true);
  // Otherwise the wait of an earlier message would hide this one too soon.
  stopSequences("bubble");
  start(hideChatBubble(), "bubble");
}

Sequence rotateProfile::hideChatBubble() {
  co_await seconds(2);
  chatBubble->setActive(false);
}

// --- Taps, and the opponent's profile

void rotateProfile::onProfilePicClicked() {
  if (!gameManagerScript || gameManagerScript->gameTypeEnum != GameManager::MULTIPLAYER) return;
  countsTaps ? DetectTouch() : fade(profilePic, false);
}

void rotateProfile::DetectTouch() {
  constexpr float kLongestTap = 0.2f;
  const bool lifted = !touches().empty() && touches().front().phase == Touch::Phase::kEnded;
  // Time adds up over the taps: with frames of 0.06 seconds, taps at 0.06, 0.12 and 0.18 count,
  // and a fourth at 0.24 doesn't.
  touchDuration += frameTime();
  if (lifted && touchDuration < kLongestTap) {
    if (++taps_ == 1) start(singleOrDouble());
  } else if (taps_ == 0) {
    forgetTaps();  // or one slow frame would count against every later tap
  }
}

void rotateProfile::forgetTaps() {
  taps_ = 0;
  touchDuration = 0;
}

Sequence rotateProfile::singleOrDouble() {
  co_await seconds(0.3f);
  // Taken and reset at once, so that the next tap starts a new count. Three or more taps do
  // nothing.
  const int taps = taps_;
  forgetTaps();
  if (taps > 2) co_return;
  if (taps == 2 && !gameManagerScript->handScriptRef->isCurrentPlayer && fading(profilePic).value() > 0.5f)
    openProfile();
  else
    fade(profilePic, false);
  if (taps == 2) TimeHelper::getInstance().startTimer(TimerType::OpponentProfileView);
  Platform::get().analytics->event(taps == 2 ? "HUD_DOUBLETAP" : "HUD_SINGLETAP");
}

void rotateProfile::openProfile() {
  profileObj->setActive(true);
  profileTempContainer->setActive(true);
}

void rotateProfile::onProfileBackClicekd() {
  const std::string spent = TimeHelper::getInstance().stopTimer(TimerType::OpponentProfileView);
  Platform::get().analytics->event("Opponent_profile_view:",
                                   {{"Game_type", gameManagerScript->GetGameModeStringName()},
                                    {"Player_level", MainApp::m_mainApp->opponentPlayer->getPlayerLevel()},
                                    {"Friend", matchMakingScreen::playingWithFriend},
                                    {"TimeSpent", convertToRequiredTime(spent)}});
  achievementPanel->setActive(false);
}

}  // namespace carrom
