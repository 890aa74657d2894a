/*
 * Shows the records of money and of tokens as rows. Each onEnable() writes the totals and hands
 * the core's records to show(), which builds the rows and has each one take its record through
 * setData(). A money row can also open a note that fades and closes by itself.
 */
#include "tourney/wallet/Histories.h"

#include "app/MainApp.h"
#include "shell/MainApplication.h"

namespace carrom {

void HistoryItemUI::setData(const Handle<TransactionHistory>& record) {
  EventData = record;
  eventName->text = record->date;
  eventMoney->text = "Rs. " + record->money + "/-";
  status->text = record->status;
  eventMode->text = record->mode == "pot_fast" ? "POT FAST" : "TIME ATTACK";
  statusMessage->setActive(!record->statusMessage.empty());
}

void HistoryItemUI::onInfoClick() {
  for (HistoryItemUI* row : object().parent()->getAllBelow<HistoryItemUI>()) {
    // This stops the timers of all rows, this one included, or an earlier one would hide the new
    // note too soon.
    row->stopSequences();
    row->infoMessage->setActive(false);  // which ends its fading
  }
  infoMessage->child("Text")->get<Text>()->text = EventData->statusMessage;
  // An earlier fading may have left it at 0.1.
  infoMessage->get<Group>()->setAlpha(1);
  infoMessage->setActive(true);
  start(destroyMessage(infoMessage));
}

Sequence HistoryItemUI::destroyMessage(Ref<Object> bubble) {
  co_await seconds(2);
  // After two seconds at full strength it fades to 0.1 for two more before it goes.
  bubble->get<Group>()->crossFade(0.1f, 2);
  co_await seconds(2);
  bubble->setActive(false);
}

void TokenHistoryItemUI::setData(const Handle<TransactionHistory>& record) {
  EventData = record;
  eventName->text = record->date;
  eventMoney->text = record->money;
  eventMoney->colour = record->money.starts_with('-') ? kPale : kGreen;
  eventMode->text = record->status;
}

void TransactionList::show(const Handles<TransactionHistory>& records) {
  fillRows(*scrollrect, records,
           [this](Object& row, const auto& record) { rowTemplate(row).setData(record); });
}

void TransactionList::OnBackPressed() { navigator().onEventScreenBackPressed(); }

void HistoryEventUI::onEnable() {
  const MainApp& app = core();
  // The text "-1" hides the balance.
  balance->object().setActive(app.MyCashBalance != "-1");
  balance->text = "Balance: Rs. " + app.MyCashBalance + "/-";
  totalCash->text = "Your Winnings: Rs. " + app.MyCash + "/-";
  show(app.transactionList);
}

void TokenHistoryEventUI::onEnable() {
  totalCash->text = "Total Token : " + std::to_string(core().token);
  show(core().tokenTransactionList);
}

}  // namespace carrom
