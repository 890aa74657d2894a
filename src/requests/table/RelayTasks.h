#pragma once

#include "records/TableRecords.h"
#include "requests/Tasks.h"

// What a player does before the shot, sent straight to the opponent: placing the striker, aiming, turning the
// formation. Nothing answers. Each listener tells the table and the samples, with who sent them.
namespace carrom {

struct MoveStrikerTask : MessageTask {
  using MessageTask::MessageTask;
  XmppReturnStatus MoveStriker(const Jid& toPlayer, const Jid& tableId, const StrikerMoveData& data);
};
struct StrikerAimTask : MessageTask {
  using MessageTask::MessageTask;
  XmppReturnStatus AimStriker(const Jid& toPlayer, const Jid& tableId, const StrikerAimData& data);
};
struct CarromenRotatetask : MessageTask {
  using MessageTask::MessageTask;
  XmppReturnStatus RotateCarrommen(const Jid& toPlayer, const Jid& tableId, const RotateCarromenData& data);
};

class MoveStrikerListenerTask : public PushTask {
 public:
  Event<Text, const StrikerMoveData&> OnStrikerPosReceived;
  explicit MoveStrikerListenerTask(Task& parent)
      : PushTask(parent, XmppConstants::ns_client_, RELAYED, "query") {}

 private:
  void received(const Push& push) override;
};

class StrikerAimListnerTask : public PushTask {
 public:
  Event<Text, const StrikerAimData&> OnAimDataReceived;
  explicit StrikerAimListnerTask(Task& parent)
      : PushTask(parent, XmppConstants::ns_client_, RELAYED, "aim_query") {}

 private:
  void received(const Push& push) override;
};

class CarrommenRoateListenertask : public PushTask {
 public:
  Event<Text, const RotateCarromenData&> onRotateCarrommenDataReceived;
  explicit CarrommenRoateListenertask(Task& parent)
      : PushTask(parent, XmppConstants::ns_client_, RELAYED, "rot_query") {}

 private:
  void received(const Push& push) override;
};

}  // namespace carrom
