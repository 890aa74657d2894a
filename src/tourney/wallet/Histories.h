#pragma once

#include "records/TourneyRecords.h"
#include "ui/RowList.h"

// Where the player's money and tokens came from and went. The service words the rows.
namespace carrom {

class TransactionRow : public Component {
 public:
  Ref<Text> eventName, eventMode, eventMoney, status;
  Ref<Object> statusMessage;  // the button that offers the note
  Ref<Object> infoMessage;    // the note, with its "Text"
  Handle<TransactionHistory> EventData;

  virtual void setData(const Handle<TransactionHistory>& record) = 0;
};

class HistoryItemUI : public TransactionRow {
 public:
  void setData(const Handle<TransactionHistory>& record) override;
  void onInfoClick();  // shows the note for four seconds, in the place of any other
  static Sequence destroyMessage(Ref<Object> bubble);
};

class TokenHistoryItemUI : public TransactionRow {
 public:
  void setData(const Handle<TransactionHistory>& record) override;
};

// It has the core's rows of the moment at which it was shown.
class TransactionList : public Component {
 public:
  TransactionRow& (*rowTemplate)(Object& row) = nullptr;
  Ref<RowList> scrollrect;
  Ref<Text> balance, totalCash;

  void OnBackPressed();

 protected:
  void show(const Handles<TransactionHistory>& records);
  void onDisable() override { scrollrect->clear(); }
};

class HistoryEventUI : public TransactionList {
 protected:
  void onEnable() override;
};

class TokenHistoryEventUI : public TransactionList {
 protected:
  void onEnable() override;
};

void buildWalletScreen(Object& screen);
void buildTokenHistoryScreen(Object& screen);

}  // namespace carrom
