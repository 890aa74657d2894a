// How many pushes of the service are read, offered to two dozen listeners, claimed by the last and
// acknowledged.
#include <benchmark/benchmark.h>

#include "support/Player.h"
#include "xmpp/XmppTask.h"

using namespace carrom;
using X = XmppConstants;

namespace {

// Claims only requests whose query is in the namespace ending in its own number: number 24 takes
// carrom:iq:broadcast:24 and declines the others.
struct Listener : XmppTask {
  const QName query;
  Listener(Task& parent, int number)
      : XmppTask(parent, HL_TYPE), query("carrom:iq:broadcast:" + std::to_string(number), "query") {}
  // Answers one queued push a pass. STATE_START asks for another pass, so a queue of several is
  // emptied before the task blocks.
  int ProcessStart() override {
    const auto push = NextStanza();
    if (!push) return STATE_BLOCKED;
    SendStanza(MakeIqResult(*push));
    return STATE_START;
  }
  bool HandleStanza(const XmlElement& stanza) override {
    if (!MatchRequestIq(stanza, X::STR_SET, query)) return false;
    QueueStanza(stanza);
    return true;
  }
};

void pushes(benchmark::State& state) {
  constexpr int kListeners = 24, kPushes = 1000;
  server::GameService service;
  testing::Player player(service.port());
  testing::Record<int> rounds;
  int answered = 0;
  service.run([&] {
    service.received.add([&](const Jid&, const XmlElement&) {
      // The count is never set back, so it meets a multiple of kPushes once a round: at 1000, 2000
      // and so on.
      if (++answered % kPushes == 0) rounds.add(answered);
    });
  });
  player.logIn();
  player.reached(XmppState::STATE_OPEN);
  player.run([&] {
    for (int i = 1; i <= kListeners; ++i) player.client().Create<Listener>(i).Start();
  });

  // The last listener's number, so the 23 before it have to look at each push and decline.
  const std::string ns = "carrom:iq:broadcast:" + std::to_string(kListeners);
  XmlElement push = XmppTask::MakeIq(X::STR_SET, Jid("ann@players.test/Carrom"), "turn1");
  push.AddAttr(X::QN_FROM, "t1@game.test");
  auto& query = push.AddElement(XmlElement(QName(ns, "query"), true));
  for (const char* field : {"player", "seat", "time"}) query.AddElement(QName(ns, field)).AddText("12345");

  std::size_t round = 0;
  for (auto _ : state) {
    service.run([&] {
      for (int i = 0; i < kPushes; ++i) service.push(Jid("ann@players.test"), push);
    });
    // Records add up over the rounds: the third pass waits for the third one, made at answer 3000.
    // Without the wait, only the sending would be timed.
    rounds.wait(++round);
  }
  state.SetItemsProcessed(state.iterations() * kPushes);
}
BENCHMARK(pushes)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
