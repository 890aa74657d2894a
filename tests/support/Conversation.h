#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <span>

#include "support/Told.h"
#include "xmpp/XmppTask.h"

// Tables of cases for the game's protocol: what a request sends and what it tells of its answer, and what a
// listener tells of a push. Both go through a connection to a real service.
namespace carrom::testing {

struct Conversation {
  const char* name;
  std::function<XmppReturnStatus(XmppClient&, Record<std::string>&)> ask;
  const char* sent;    // the recipient, the type and the query; none: not looked at
  const char* answer;  // the query of the answer; none: the request is refused with "No"
  const char* told;
};

// Starts a task after its builder was called, and writes down its events.
template <class T, class Build, class... Events>
auto asking(Build build, Events... events) {
  return [=](XmppClient& client, Record<std::string>& told) {
    T& task = client.Create<T>();
    (note(told, events.first, task.*events.second), ...);
    const auto status = build(task);
    task.Start();
    return status;
  };
}
template <class Member>
std::pair<const char*, Member> as(const char* name, Member event) {
  return {name, event};
}

inline void expectConversations(std::span<const Conversation> conversations) {
  server::GameService service;
  const Conversation* current = nullptr;
  Record<std::string>* sent = nullptr;
  service.run([&] {
    service.received.add([&](const Jid&, const XmlElement& stanza) {
      const auto* query = stanza.FirstElement();
      if (!query || stanza.Name() != XmppConstants::QN_IQ) return;
      service.answers[query->Name().Namespace()] = [&](const server::Request& request) {
        sent->add(request.to.Str() + " " + request.iq.Attr(XmppConstants::QN_TYPE) + " " +
                  request.query.Str());
        if (!current->answer) throw server::Refusal("No");
        return XmlElement::ForStr(current->answer);
      };
    });
  });
  Player ann(service.port());
  ann.logIn();
  ASSERT_TRUE(ann.reached(XmppState::STATE_OPEN));
  for (const Conversation& one : conversations) {
    SCOPED_TRACE(one.name);
    Record<std::string> requests, told;
    service.run([&] {
      current = &one;
      sent = &requests;
    });
    ann.run([&] { EXPECT_EQ(one.ask(ann.client(), told), XMPP_RETURN_OK); });
    const auto stanzas = requests.wait(1);
    if (one.sent) {
      EXPECT_THAT(stanzas, ::testing::ElementsAre(one.sent));
    }
    EXPECT_THAT(told.wait(1), ::testing::ElementsAre(one.told));
  }
}

struct PushCase {
  std::function<void(XmppClient&, Record<std::string>&)> hear;
  const char* content;  // of an `iq` from "t1@game.test/x"
  const char* told;     // none: nothing is
  bool acknowledged = true;
};

template <class T, class... Args>
auto hearing(Event<Args...> T::*event) {
  return [=](XmppClient& client, Record<std::string>& told) {
    T& task = client.Create<T>();
    note(told, "told", task.*event);
    task.Start();
  };
}

inline void expectPushes(std::span<const PushCase> pushes) {
  server::GameService service;
  Record<std::string> results;
  service.run([&] {
    service.received.add([&](const Jid&, const XmlElement& stanza) {
      if (stanza.Attr(XmppConstants::QN_TYPE) == XmppConstants::STR_RESULT)
        results.add(stanza.Attr(XmppConstants::QN_ID));
    });
  });
  std::size_t answered = 0;
  for (const PushCase& one : pushes) {
    SCOPED_TRACE(one.content);
    Record<std::string> told;
    Player ann(service.port());
    ann.logIn();
    ASSERT_TRUE(ann.reached(XmppState::STATE_OPEN));
    ann.run([&] { one.hear(ann.client(), told); });
    XmlElement iq = XmppTask::MakeIq(XmppConstants::STR_SET, {}, std::to_string(answered));
    iq.AddAttr(XmppConstants::QN_FROM, "t1@game.test/x");
    iq.AddElement(*XmlElement::ForStr("<iq xmlns='jabber:client'>" + std::string(one.content) + "</iq>")
                       ->FirstElement());
    service.run([&] { service.push(Jid("ann@players.test"), iq); });
    if (one.acknowledged) {
      EXPECT_EQ(results.wait(answered + 1).at(answered), std::to_string(answered));
      ++answered;
    }
    if (one.told) {
      EXPECT_THAT(told.wait(1), ::testing::ElementsAre(one.told));
    } else {
      EXPECT_THAT(told.wait(0), ::testing::IsEmpty());  // it would have come before the acknowledgement
    }
  }
}

}  // namespace carrom::testing
