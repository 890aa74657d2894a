#include "server/StandardAnswers.h"

#include "server/GameService.h"
#include "xmpp/XmppConstants.h"

namespace carrom::server {
namespace {

std::optional<XmlElement> nothing(const Request&) { return {}; }

struct Row {
  std::string_view ns;
  GameService::Answer answer;
};
const Row kRows[] = {
    {XmppConstants::ns_relay, nothing},  // a ping
    {XmppConstants::NS_DEVICETOKEN, nothing},
};

}  // namespace

void addStandardAnswers(GameService& service) {
  for (const auto& [ns, answer] : kRows) service.answers.emplace(ns, answer);
}

}  // namespace carrom::server
