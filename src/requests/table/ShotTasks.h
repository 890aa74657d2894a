#pragma once

#include "records/TableRecords.h"
#include "requests/Tasks.h"

// What a shot did, told to the table and from there to the opponent.
namespace carrom {

class ShotSendTask : public RequestTask {
 public:
  Event<const SendShotData&> OnSendShotSuccess;  // as the table has understood it
  Event<Text, bool> OnSendShotError;             // the text, whether the shot was one of a tourney
  explicit ShotSendTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetStrikerShot(const Jid& tableId, const SendShotData& shotData);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnSendShotError(answer.error, isCashTourney_); }
  bool isCashTourney_ = false;
};

class SendShotListenerTask : public PushTask {
 public:
  Event<Text, const SendShotData&> OnSendShotReceived;
  explicit SendShotListenerTask(Task& parent) : PushTask(parent, "carrom:iq:broadcast:sendshot") {}

 private:
  void received(const Push& push) override;
};

}  // namespace carrom
