#pragma once

#include "records/ServiceRecords.h"
#include "requests/Tasks.h"

// What the service tells a player outside any table.
namespace carrom {

// Chips, diamonds and the player's record, with the switches and stakes that hold for them.
class PlayerUpdateMoneyListenerTask : public PushTask {
 public:
  // Chips, diamonds, a message, level, experience, percentage to the next level; then the switches, the
  // record, the stakes on offer and the one to begin with.
  Event<Text, Text, Text, Text, Text, Text, const GameFeatureData&, const updateMoneyStruct&,
        const std::vector<CarromLevelStruct>&, Text>
      OnPlayerUpdateMoneyReceived;
  explicit PlayerUpdateMoneyListenerTask(Task& parent) : PushTask(parent, "carrom:iq:updatemoney") {}

 private:
  void received(const Push& push) override;
};

class GameStuffListenerTask : public PushTask {
 public:
  Event<const GameStuffData&> OnGameStuffDataRecieved;
  explicit GameStuffListenerTask(Task& parent) : PushTask(parent, "carrom:iq:gamestuff") {}

 private:
  void received(const Push& push) override;
};

// The player has reached one.
class NewAchivementListenerTask : public PushTask {
 public:
  Event<const AchievementData&> OnNewAchivement;
  explicit NewAchivementListenerTask(Task& parent) : PushTask(parent, "carrom:iq:broadcast:achievement") {}

 private:
  void received(const Push& push) override;
};

class NotificationListenerTask : public PushTask {
 public:
  Event<const Notification&> IncomingNewNotification;
  explicit NotificationListenerTask(Task& parent) : PushTask(parent, "zelvo:game:adminmessage1", NOTICE) {}

 private:
  void received(const Push& push) override;
};

class ServerNotificationListenerTask : public PushTask {
 public:
  Event<const AdminMsgData&> IncomingServerNotification;
  explicit ServerNotificationListenerTask(Task& parent)
      : PushTask(parent, "zelvo:game:adminmessage", NOTICE) {}

 private:
  void received(const Push& push) override;
};

}  // namespace carrom
