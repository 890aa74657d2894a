/*
 * Builds the account requests to the service and fixes the operation, id prefix and error texts of
 * their classes. A builder hands ask a function that fills the query, and the task sends it once
 * started. What the callbacks need later, such as a phone number, is kept in members, since an
 * answer may leave it out.
 */
#include "requests/economy/AccountTasks.h"

namespace carrom {

using X = XmppConstants;

RequestKind LedgerTask::kind{"carrom:iq:ledgerdata", X::STR_SET, "ledgerTask"};
RequestKind SendMobileNumberTask::kind{
    .ns = "carrom:iq:askotp", .type = X::STR_SET, .idPrefix = "SendMobileNumberTask", .errorText = "null"};
RequestKind VerifyOtpTask::kind{
    .ns = "carrom:iq:verifyotp", .type = X::STR_SET, .idPrefix = "ShotSendTask", .errorText = "null"};
RequestKind CurrentUserSendTask::kind{.ns = "carrom:iq:currentuserupdate",
                                      .type = X::STR_GET,
                                      .idPrefix = "CurrentUserSendTask",
                                      .errorText = "null"};
RequestKind VideoAdPlayedTask::kind{.ns = "carrom:iq:unityvideotask",
                                    .type = X::STR_GET,
                                    .idPrefix = "VideoAdPlayedTask",
                                    .errorText = "null"};
// The empty timeoutText is needed: it makes OnTimeout call failed, and failed raises its event
// just for that case, when there is no iq.
RequestKind GetFeatureListTask::kind{
    .ns = "carrom:iq:loginstuff", .type = X::STR_GET, .idPrefix = "GetInvitationListTask", .timeoutText = ""};

XmppReturnStatus LedgerTask::setLedgerData(Text data, bool singlePlayer, const Jid& server, Text platform) {
  // Both events pass this on. It's set ahead of the checks, so a refused call changes it too.
  SinglePlayer_ = singlePlayer;
  // An empty address gives BADSTATE here, where ask alone would give BADARGUMENT for an invalid
  // one.
  if (server.IsEmpty()) return XMPP_RETURN_BADSTATE;
  return ask(server, [&](Writer& query) {
    query.text("platform", platform);
    if (singlePlayer) query.empty("sp");
    Writer list = query.child("ledgerlist");
    // "a|b" becomes two `data` children, a and b, so a record can't hold the separator itself.
    for (const std::string& record : split(data, '|')) list.text("data", record);
  });
}

XmppReturnStatus SendMobileNumberTask::AskOtp(const Jid& server, const SendNumber& number) {
  return ask(server, [&](Writer& query) {
    // Kept inside the fill so that a call refused after the start can't replace the number that
    // was really sent.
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
  // The fields fall back one by one: an answer with nothing but the number is told with the code
  // that was sent.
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
