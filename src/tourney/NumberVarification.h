#pragma once

#include <cstdint>
#include <string>

#include "engine/widgets/Text.h"
#include "ui/Script.h"

namespace carrom {

// The screen on which a phone number is confirmed by a one-time code; none while it isn't built. The core
// tells it what the service has answered, but only while it is shown.
class NumberVarification : public Component {
 public:
  static inline Ref<NumberVarification> m_NumberVarification;

  NumberVarification() { m_NumberVarification = this; }

  Ref<Text> InValidText, TimerText, wrongOtp;
  Ref<Object> submitBtn, otpVerifyBtn;
  std::int64_t startTime = 0, endtime = 0;  // of the pending code, in milliseconds of `TimeParser`

  void awaitCode();                                   // one was sent, and is good for a minute
  void startTimer() {}                                // a tick of the countdown
  void activateInvalidText(const std::string& text);  // why no code is sent
  void activateWrongText(const std::string& text);    // why the code isn't taken
};

}  // namespace carrom
