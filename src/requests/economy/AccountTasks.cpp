#include "requests/economy/AccountTasks.h"

namespace carrom {

using X = XmppConstants;

RequestKind LedgerTask::kind{"carrom:iq:ledgerdata", X::STR_SET, "ledgerTask"};
RequestKind SendMobileNumberTask::kind{"carrom:iq:askotp", X::STR_SET, "SendMobileNumberTask", "null"};
RequestKind VerifyOtpTask::kind{"carrom:iq:verifyotp", X::STR_SET, "ShotSendTask", "null"};
RequestKind CurrentUserSendTask::kind{"carrom:iq:currentuserupdate", X::STR_GET, "CurrentUserSendTask",
                                      "null"};
RequestKind VideoAdPlayedTask::kind{"carrom:iq:unityvideotask", X::STR_GET, "VideoAdPlayedTask", "null"};
RequestKind GetFeatureListTask::kind{"carrom:iq:loginstuff", X::STR_GET, "GetInvitationListTask", "", ""};

XmppReturnStatus LedgerTask::setLedgerData(Text data, bool singlePlayer, const Jid& server, Text platform) {
  SinglePlayer_ = singlePlayer;
  if (server.IsEmpty()) return XMPP_RETURN_BADSTATE;
  return ask(server, [&](Writer& query) {
    query.text("platform", platform);
    if (singlePlayer) query.empty("sp");
    Writer list = query.child("ledgerlist");
    for (const std::string& record : split(data, '|')) list.text("data", record);
  });
}

XmppReturnStatus SendMobileNumberTask::AskOtp(const Jid& server, const SendNumber& number) {
  return ask(server, [&](Writer& query) {
    mNumber = number;
    query.text("mobilenumber", number.mobileNumber);
  });
}

XmppReturnStatus VerifyOtpTask::VarifyOtp(const Jid& server, const carrom::VarifyOtp& data) {
  return ask(server, [&](Writer& query) {
    mNumber = data;
    query.text("otp", data.OTP).text("mobilenumber", data.mobileNumber);
  });
}

void VerifyOtpTask::succeeded(const Answer& answer) {
  OnVarifyOtpSuccess(
      {answer.query.text("otp", mNumber.OTP), answer.query.text("mobilenumber", mNumber.mobileNumber)});
}

XmppReturnStatus CurrentUserSendTask::GetCurrentUserData(Text name, const Jid& jid, int gems, int level,
                                                         const Jid& server) {
  return ask(server, [&](Writer& query) {
    query.text("name", name).textIfAny("jid", jid.Str()).number("gems", gems).number("level", level);
  });
}

XmppReturnStatus VideoAdPlayedTask::GetVideoAdData(const Jid& server) {
  return ask(server, [](Writer& query) { query.text("video_played", "video_played"); });
}

}  // namespace carrom
