/*
 * Sends batches of game records one after another and strikes them from their preference once they
 * are taken. The front of the queue is the batch on its way: upload sends only when the queue was
 * empty, and answered removes the front and sends the next.
 */
#include "app/LedgerUploads.h"

#include <algorithm>

#include "base/Text.h"
#include "records/AppSettings.h"

namespace carrom {
namespace {

Preference<std::string>& waiting(bool singlePlayer) {
  AppSettings& settings = AppSettings::Instance();
  return singlePlayer ? settings.SPLedgerDataToUpload : settings.LedgerDataToUpload;
}

// Two games can leave the same record, so each one takes a single one away.
void strikeOut(const std::string& records, Preference<std::string>& from) {
  // Taking "a" from "a|b|a" leaves "b|a"; a record that isn't there is passed over.
  std::vector<std::string> left = split(from(), '|');
  for (const std::string& record : split(records, '|'))
    if (const auto found = std::find(left.begin(), left.end(), record); found != left.end())
      left.erase(found);
  from = join(left, "|");
}

}  // namespace

void LedgerUploads::upload(const std::string& records, bool singlePlayer) {
  if (records.empty()) return;
  uploads_.push_back({records, singlePlayer});
  // A size of one means that nothing else was on its way; otherwise answered sends this batch
  // later.
  if (uploads_.size() == 1) send_(records, singlePlayer);
}

void LedgerUploads::uploadWaiting() {
  for (const bool singlePlayer : {false, true}) upload(waiting(singlePlayer)(), singlePlayer);
}

void LedgerUploads::answered(bool taken) {
  // An answer that comes after giveUp finds no batch and changes nothing.
  if (uploads_.empty()) return;
  const Upload done = std::move(uploads_.front());
  uploads_.pop_front();
  if (taken) strikeOut(done.records, waiting(done.singlePlayer));
  // The next batch goes out after a refusal too; the refused records stay in their preference.
  if (!uploads_.empty()) send_(uploads_.front().records, uploads_.front().singlePlayer);
}

}  // namespace carrom
