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

// --- The older form, which tells how the shot was made. Nobody uses it any more.

class StrikerShotTask : public RequestTask {
 public:
  Event<const StrikerShotData&> OnStrikerShotSuccess;
  Event<Text> OnStrikerShotError;
  explicit StrikerShotTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetStrikerShot(const Jid& tableId, const StrikerShotData& shotData);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnStrikerShotError(answer.error); }
};

class StrikerShotListenerTask : public PushTask {
 public:
  Event<Text, const StrikerShotData&> OnStrikerShotReceived;
  explicit StrikerShotListenerTask(Task& parent) : PushTask(parent, "carrom:iq:broadcast:shot") {}

 private:
  void received(const Push& push) override;
};

}  // namespace carrom
