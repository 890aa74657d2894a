#pragma once

#include "records/ServiceRecords.h"
#include "requests/Tasks.h"

// What a player asks of the service, or tells it, outside any table.
namespace carrom {

// Results of games on this device, as records joined by "|".
class LedgerTask : public RequestTask {
 public:
  Event<Text, bool> OnLedgerSuccess, OnLedgerError;  // a text, and whether they were of the campaign
  explicit LedgerTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus setLedgerData(Text data, bool singlePlayer, const Jid& server, Text platform);

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override { OnLedgerSuccess("success", SinglePlayer_); }
  void failed(const Answer& answer) override { OnLedgerError(answer.error, SinglePlayer_); }

  bool SinglePlayer_ = false;
};

// Asks for a one-time code for a phone number.
class SendMobileNumberTask : public RequestTask {
 public:
  Event<const SendNumber&> OnAskOtpSuccess;
  Event<Text> OnAskOtpError;
  explicit SendMobileNumberTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus AskOtp(const Jid& server, const SendNumber& number);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override {
    OnAskOtpSuccess({answer.query.text("mobilenumber", mNumber.mobileNumber)});
  }
  void failed(const Answer& answer) override { OnAskOtpError(answer.error); }

  SendNumber mNumber;
};

// What its answer leaves out is told as it was sent.
class VerifyOtpTask : public RequestTask {
 public:
  Event<const carrom::VarifyOtp&> OnVarifyOtpSuccess;
  Event<Text> OnVarifyOtpError;
  explicit VerifyOtpTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus VarifyOtp(const Jid& server, const carrom::VarifyOtp& data);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnVarifyOtpError(answer.error); }

  carrom::VarifyOtp mNumber;
};

// A summary of the player's profile. It takes values: the player's record belongs to the main thread.
class CurrentUserSendTask : public RequestTask {
 public:
  Event<Text> OnCurrentUserSendDataSucess, OnCurrentUserSendDataError;
  explicit CurrentUserSendTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetCurrentUserData(Text name, const Jid& jid, int gems, int level, const Jid& server);

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override { OnCurrentUserSendDataSucess("Sucess"); }
  void failed(const Answer& answer) override { OnCurrentUserSendDataError(answer.error); }
};

// The player has watched a video to its end.
class VideoAdPlayedTask : public RequestTask {
 public:
  Event<Text> VideoAdSendDataSucess, VideoAdDataError;
  explicit VideoAdPlayedTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetVideoAdData(const Jid& server);

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override { VideoAdSendDataSucess("Sucess"); }
  void failed(const Answer& answer) override { VideoAdDataError(answer.error); }
};

// Its answer isn't read: the switches come with the money.
class GetFeatureListTask : public RequestTask {
 public:
  Event<const GameFeatureData&> OnGetFeatureListSuccess;
  Event<Text> OnGetFeatureListError;  // no answer came
  explicit GetFeatureListTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetFeatureList(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override {}
  void failed(const Answer& answer) override {
    if (!answer.iq) OnGetFeatureListError("");
  }
};

}  // namespace carrom
