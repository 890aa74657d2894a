#pragma once

#include <functional>
#include <tuple>
#include <type_traits>
#include <utility>

#include "base/Event.h"
#include "service/Jabber.h"
#include "xmpp/XmppClient.h"

// The rows of the dispatch tables. A row says which task a message starts, how it is built from the message's
// arguments, and which event of the facade repeats each event of the task:
//
//   {MSG_LEAVE_TABLE, request(&LeaveTask::Leave, relay(&LeaveTask::OnLeft, &Facade::OnLeft), ...)}
namespace carrom {

// What a row needs of the connection.
struct Dispatch {
  XmppClient& client;
  Jid service;  // the game service
  Jid host;     // the server that the player has logged in to
  std::function<void()> onTimeout;
};

template <class Facade>
using Launch = std::function<void(Facade&, const Dispatch&, Message&)>;

template <class Source, class Facade, class... Args>
auto relay(Event<Args...> Source::*from, Event<Args...> Facade::*to) {
  return [=](Source& task, Facade& facade) {
    (task.*from).add([&event = facade.*to](Args... args) { event(args...); });
  };
}

inline constexpr int kNowhere = -1;

namespace detail {

template <int Place, std::size_t... I, class... Args>
auto without(std::index_sequence<I...>, std::tuple<Args...>*) -> decltype(std::tuple_cat(
    std::declval<std::conditional_t<int(I) == Place, std::tuple<>, std::tuple<Args>>>()...));

template <int Place, std::size_t I, class Posted>
const auto& argument(const Posted& posted, const Jid& service) {
  constexpr std::size_t place = Place != kNowhere && int(I) > Place ? I - 1 : I;
  if constexpr (int(I) == Place)
    return service;
  else
    return std::get<place>(posted);
}

}  // namespace detail

template <class Built, class Facade, class... Relays>
Built& create(Facade& facade, const Dispatch& dispatch, const Relays&... relays) {
  Built& task = dispatch.client.Create<Built>();
  (relays(task, facade), ...);
  if (dispatch.onTimeout) task.Timeout.add(dispatch.onTimeout);
  return task;
}

// A builder that refuses ends its task at once.
inline void startIfBuilt(Task& task, XmppReturnStatus built) {
  built == XMPP_RETURN_OK ? task.Start() : task.Abort();
}

// Starts a task whose builder takes the arguments of the message in their order, with the address of the
// service added at `ServicePlace`.
template <int ServicePlace = kNowhere, class Built, class... Args, class... Relays>
auto request(XmppReturnStatus (Built::*build)(Args...), Relays... relays) {
  return [=](auto& facade, const Dispatch& dispatch, Message& message) {
    using All = std::tuple<std::decay_t<Args>...>;
    using Places = std::index_sequence_for<Args...>;
    using Posted = decltype(detail::without<ServicePlace>(Places(), static_cast<All*>(nullptr)));
    Built& task = create<Built>(facade, dispatch, relays...);
    const auto call = [&]<std::size_t... I>(std::index_sequence<I...>, const Posted& posted) {
      return (task.*build)(detail::argument<ServicePlace, I>(posted, dispatch.service)...);
    };
    if constexpr (std::tuple_size_v<Posted> == 0)
      startIfBuilt(task, call(Places(), {}));
    else
      startIfBuilt(task, call(Places(), message.as<TypedMessageData<Posted>>().data));
  };
}

// The same without taking a missing answer for a lost connection.
template <class Row>
auto patient(Row row) {
  return [=](auto& facade, Dispatch dispatch, Message& message) {
    dispatch.onTimeout = nullptr;
    row(facade, dispatch, message);
  };
}

// The same, but asking the server of the login in place of the game service.
template <class Row>
auto atHost(Row row) {
  return [=](auto& facade, Dispatch dispatch, Message& message) {
    dispatch.service = dispatch.host;
    row(facade, dispatch, message);
  };
}

// Starts a listener for the rest of the connection.
template <class Listener, class Facade, class... Relays>
void listen(Facade& facade, XmppClient& client, Relays... relays) {
  auto& task = client.Create<Listener>();
  (relays(task, facade), ...);
  task.Start();
}

}  // namespace carrom
