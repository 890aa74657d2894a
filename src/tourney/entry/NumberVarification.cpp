/*
 * Runs the two steps of confirming a number: the first asks the service for a code, the second
 * sends the code back with the number. Both hang on one state, whether a code is pending, which is
 * read from the core's OTPNumber and the static endtime. The screen can therefore be closed and
 * reopened in the middle of a countdown and picks it up again in onEnable.
 */
#include "tourney/entry/NumberVarification.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "service/CarromJabber.h"
#include "shell/MainApplication.h"
#include "tourney/TourneyParts.h"

namespace carrom {
namespace {

constexpr std::size_t kDigits = 10;
constexpr std::int64_t kSecond = 1000, kCodeSeconds = 60;
constexpr Colour kGrey{200 / 255.f, 200 / 255.f, 200 / 255.f, 100 / 255.f};

std::int64_t secondsLeft() {
  // Capped at 59 because the timer's text has a fixed "00:" for the minutes: a full 60000 ms would
  // give 60. The division drops fractions, so 900 ms left already counts as 0 and ends the wait.
  return std::min(TimeParser::getTimeDifference(NumberVarification::endtime) / kSecond, kCodeSeconds - 1);
}
bool isPending() { return !core().OTPNumber.empty() && secondsLeft() > 0; }

}  // namespace

// OTPNumber has to be set before this runs; with an empty one nothing is pending and the loop ends
// at once.
Sequence NumberVarification::keepCode() {
  startTime = TimeParser::getCurrentTime();
  endtime = startTime + kCodeSeconds * kSecond;
  while (isPending()) co_await nextFrame();
  core().OTPNumber.clear();
}

void NumberVarification::onEnable() {
  id->text = core().supportId;
  InValidText->object().setActive(false);
  setBtnColor(0.5f, false);
  activateOtpVarificationPanel();
  if (!isPending()) return showPending(false);
  // sendOTPToserver takes the number from this field, so it has to be put back.
  phonNumber->setValue(core().OTPNumber);
  awaitCode();
}

void NumberVarification::onFrame() {
  // The visible timer doubles as the sign that a countdown runs: startTimer hides it on expiry,
  // and so ends its own ticks.
  if (TimerText->object().activeSelf()) startTimer();
}

void NumberVarification::OnOkButtonClick() {
  const std::string number = phonNumber->value();
  if (number.size() != kDigits) return activateInvalidText("* Enter 10 digit mobile number");
  InValidText->object().setActive(false);
  if (!isPending()) sendNumberToserver(number);
}

void NumberVarification::sendNumberToserver(const std::string& number) {
  askService([&](MainApp& app) { app.askOtp(CarromJabber::GAME_SERVER(), number); });
}

void NumberVarification::sendOTPToserver() {
  if (!isPending()) return;
  askService([this](MainApp& app) {
    app.varifyOtp(CarromJabber::GAME_SERVER(), OTP->value(), phonNumber->value());
  });
}

void NumberVarification::onBackPressed() { navigator().onEventScreenBackPressed(); }

void NumberVarification::showPending(bool pending) {
  for (const auto& [button, usable] : {std::pair{submitBtn, !pending}, {otpVerifyBtn, pending}}) {
    button->get<Picture>()->colour = usable ? kWhite : kGrey;
    setFace(*button, usable ? kBrightFace : kDullFace);
  }
  TimerText->object().setActive(pending);
  wrongOtp->object().setActive(pending);
}

void NumberVarification::awaitCode() {
  OTP->setValue("");
  wrongOtp->colour = kPale;
  wrongOtp->text = "The code is good for - ";
  setBtnColor(0.5f, false);
  showPending(true);
  startTimer();
}

void NumberVarification::startTimer() {
  if (isPending()) {
    TimerText->text = fill("00:{0} ", {twoDigits(secondsLeft())});
    return;
  }
  core().OTPNumber.clear();
  showPending(false);
  submitBtn->child("Label")->get<Text>()->text = "Resend";
  activateResendButton();
}

void NumberVarification::setBtnColor(float alpha, bool state) {
  resendBtn->get<Picture>()->setAlpha(alpha);
  resendBtn->get<Button>()->usable = state;
}

void NumberVarification::activateInvalidText(const std::string& text) {
  InValidText->text = text;
  InValidText->object().setActive(true);
}

void NumberVarification::activateWrongText(const std::string& text) {
  wrongOtp->colour = {1, 0, 0, 1};
  wrongOtp->text = text + " - ";
  wrongOtp->object().setActive(true);
}

}  // namespace carrom
