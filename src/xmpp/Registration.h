#pragma once

#include <string>
#include <vector>

#include "base/Event.h"

namespace carrom {

class XmppLoginTask;

// A field of a data form.
struct FormEleInfo {
  std::string iType, iVar, iLabel, iValue;
};

// A registration form with a captcha, and the login step that has asked for it.
struct CaptchaRegisterListEventArgs {
  std::vector<FormEleInfo> formEleInfoList;
  XmppLoginTask* logintask = nullptr;
  FormEleInfo captchaInfo;
};

// What registering a new account would tell, from the login step through engine and client up to the pump.
// The service has no such step, so nothing raises these.
struct RegistrationEvents {
  Event<> RegistrationSuccessful, RegistrationUnsuccessful;
  Event<const CaptchaRegisterListEventArgs&> CaptchaRegisterListResult;

  void relayRegistrationOf(RegistrationEvents& below) {  // which doesn't outlive this one
    below.RegistrationSuccessful.add([this] { RegistrationSuccessful(); });
    below.RegistrationUnsuccessful.add([this] { RegistrationUnsuccessful(); });
    below.CaptchaRegisterListResult.add([this](const auto& form) { CaptchaRegisterListResult(form); });
  }
};

}  // namespace carrom
