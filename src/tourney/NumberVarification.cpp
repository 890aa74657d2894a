/*
 * Switches the screen between asking for a code and entering it, and shows why a number or a code
 * was refused.
 */
#include "tourney/NumberVarification.h"

#include "engine/widgets/Picture.h"
#include "records/TimeParser.h"

namespace carrom {

void NumberVarification::awaitCode() {
  constexpr std::int64_t kMinute = 60'000;
  submitBtn->get<Picture>()->colour = {200 / 255.f, 200 / 255.f, 200 / 255.f, 100 / 255.f};
  otpVerifyBtn->get<Picture>()->colour = {1, 1, 1, 1};
  startTime = TimeParser::getCurrentTime();
  // In milliseconds: a start at 5,000 gives an end at 65,000.
  endtime = startTime + kMinute;
  startTimer();
  TimerText->object().setActive(true);
  wrongOtp->object().setActive(true);
}

void NumberVarification::activateInvalidText(const std::string& text) {
  InValidText->text = text;
  InValidText->object().setActive(true);
}

void NumberVarification::activateWrongText(const std::string& text) {
  wrongOtp->colour = {1, 0, 0, 1};
  // The separator leaves room for something after the reason: "Wrong" becomes "Wrong - ".
  wrongOtp->text = text + " - ";
  wrongOtp->object().setActive(true);
}

}  // namespace carrom
