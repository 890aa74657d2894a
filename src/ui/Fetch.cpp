/*
 * Downloads files for sequences, and lets requests with the same address and the same limit share
 * a transfer. The map of running transfers holds weak pointers; the Fetch objects are the owners.
 */
#include "ui/Fetch.h"

#include <map>

namespace carrom {

struct Fetch::Transfer {
  engine::HttpCall call;
  Handle<const std::string> bytes;
  bool told = false;  // until then it is shared, however soon it has ended
};

// The base is initialised before `transfer_`, so the pointer is taken while `transfer` still holds
// the object.
Fetch::Fetch(std::shared_ptr<Transfer> transfer)
    : Wait([call = &transfer->call] { return call->done(); }), transfer_(std::move(transfer)) {}

Fetched Fetch::await_resume() const {
  transfer_->told = true;
  const engine::HttpReply& reply = transfer_->call.reply();
  if (!reply.ok()) return {{}, reply.error.empty() ? "status " + std::to_string(reply.status) : reply.error};
  // Made once, so that all who share the transfer get the same string. ImageCache relies on this,
  // as it knows decoded pictures by the string's place in memory.
  if (!transfer_->bytes) transfer_->bytes = make<const std::string>(reply.bytes);
  return {transfer_->bytes, {}};
}

Fetch fetch(const std::string& url, std::size_t largest) {
  static std::map<std::pair<std::string, std::size_t>, std::weak_ptr<Fetch::Transfer>> running;
  // Once a result has been handed out, the next request downloads afresh.
  std::erase_if(running, [](const auto& entry) {
    const auto transfer = entry.second.lock();
    return !transfer || transfer->told;
  });
  auto& known = running[{url, largest}];
  auto transfer = known.lock();
  if (!transfer) {
    engine::HttpOptions options;
    options.largest = largest;
    known = transfer = std::make_shared<Fetch::Transfer>(engine::get(url, options), nullptr);
  }
  return Fetch(std::move(transfer));
}

}  // namespace carrom
