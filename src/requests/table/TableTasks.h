#pragma once

#include "records/ServiceRecords.h"
#include "records/TableRecords.h"
#include "requests/Tasks.h"

// What a table tells those who sit at it.
namespace carrom {

// The whole table, whenever its state changes as a whole.
class TableInformationListenerTask : public PushTask {
 public:
  Event<const CarromTableData&> OnTableInformationReceived;
  explicit TableInformationListenerTask(Task& parent) : PushTask(parent, "carrom:iq:tableinfo") {}

 private:
  void received(const Push& push) override;
};

// Somebody left, or something happened at a seat, or the table closes.
class TableUpdateListenerTask : public PushTask {
 public:
  Event<Text, Text> OnTableLeaveReceived;  // the table, the player
  // The table, the seat, whether the table closes, and both reasons for that.
  Event<Text, const SeatInfoStruct&, bool, Text, Text> OnTableSeatUpdateReceived;
  explicit TableUpdateListenerTask(Task& parent) : PushTask(parent, "carrom:iq:tableupdate") {}

 private:
  void received(const Push& push) override;
};

class PlayerTurnListenerTask : public PushTask {
 public:
  Event<const CarromPlayerTurnStruct&> OnPlayerTurnReceived;
  explicit PlayerTurnListenerTask(Task& parent) : PushTask(parent, "carrom:iq:broadcast:turn") {}

 private:
  void received(const Push& push) override;
};

class ScoreUpdateListnerTask : public PushTask {
 public:
  Event<const ScoreUpdateStruct&> OnScoreUpdateReceived;
  explicit ScoreUpdateListnerTask(Task& parent) : PushTask(parent, "carrom:iq:broadcast:score") {}

 private:
  void received(const Push& push) override;
};

class QueenStateListenerTask : public PushTask {
 public:
  Event<const QueenState&> OnQueenStateChange;
  explicit QueenStateListenerTask(Task& parent) : PushTask(parent, "carrom:iq:broadcast:queenstate") {}

 private:
  void received(const Push& push) override;
};

class LeaderPlayerListenerTask : public PushTask {
 public:
  Event<Text, Text> OnLeaderPlayerReceived;  // the table, the player
  explicit LeaderPlayerListenerTask(Task& parent) : PushTask(parent, "carrom:iq:broadcast:leader") {}

 private:
  void received(const Push& push) override {
    OnLeaderPlayerReceived(push.table(), push.query.text("player"));
  }
};

class WinnerReceivedListenerTask : public PushTask {
 public:
  Event<Text, const WinnerReceivedStruct&> OnWinnerReceived;
  explicit WinnerReceivedListenerTask(Task& parent) : PushTask(parent, "game:iq:broadcast:winner") {}

 private:
  void received(const Push& push) override;
};

class MoneyDistributionListenerTask : public PushTask {
 public:
  Event<const MoneyDistributionStruct&> OnMoneyDistributionReceived;
  explicit MoneyDistributionListenerTask(Task& parent) : PushTask(parent, "carrom:iq:winners") {}

 private:
  void received(const Push& push) override;
};

class TablePlayerMoneyUpdateListenerTask : public PushTask {
 public:
  // The table, the player, chips, diamonds.
  Event<Text, Text, Text, Text, const GameFeatureData&> OnTablePlayerMoneyUpdateReceived;
  explicit TablePlayerMoneyUpdateListenerTask(Task& parent)
      : PushTask(parent, "game:iq:broadcast:tablemoneyupdate") {}

 private:
  void received(const Push& push) override;
};

}  // namespace carrom
