#pragma once

#include <cstdint>
#include <string>

#include "ui/Theme.h"

namespace carrom {

// The screen on which a phone number is confirmed by a one-time code; none while it isn't built. The core
// tells it what the service has answered, but only while it is shown.
class NumberVarification : public Component {
 public:
  static inline Ref<NumberVarification> m_NumberVarification;
  // Of the core's pending code, in milliseconds of `TimeParser`. They outlive the screen.
  static inline std::int64_t startTime = 0, endtime = 0;

  NumberVarification() { m_NumberVarification = this; }

  Ref<TextInput> phonNumber, OTP;
  Ref<Text> id, InValidText, TimerText, wrongOtp;
  Ref<Object> otpPanel, resendBtn, submitBtn, otpVerifyBtn;

  // For the core to run when a code was sent: it ends `OTPNumber` with the last second of its minute.
  static Sequence keepCode();

  void OnOkButtonClick();  // asks for a code, unless one is pending
  void sendNumberToserver(const std::string& number);
  void sendOTPToserver();
  void onBackPressed();

  void awaitCode();                                   // one is pending
  void startTimer();                                  // a tick of its countdown
  void activateInvalidText(const std::string& text);  // why no code is sent
  void activateWrongText(const std::string& text);    // why the code isn't taken
  void setBtnColor(float alpha, bool state);          // of the resend button
  void activateResendButton() { setBtnColor(1, true); }
  void activateOtpVarificationPanel() { otpPanel->setActive(true); }
  void deactivatePanel() { object().setActive(false); }

 protected:
  void onEnable() override;
  void onFrame() override;
  void onDisable() override { otpPanel->setActive(false); }

 private:
  void showPending(bool pending);
};

void buildNumberScreen(Object& screen);

}  // namespace carrom
