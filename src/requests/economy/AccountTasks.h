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
