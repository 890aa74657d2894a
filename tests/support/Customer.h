#pragma once

#include <gmock/gmock.h>

#include <thread>

#include "TemporaryFolder.h"
#include "engine/system/Http.h"
#include "engine/system/Storage.h"
#include "server/StandardAnswers.h"
#include "support/Guest.h"

namespace carrom::testing {

// In seconds since 1970. A Time Attack for free starts then, and no midnight is close behind.
inline constexpr std::int64_t kNoon = 1'800'100'800;

// The answer to one request, as the game's own tasks read it.
template <class T>
struct Outcome {
  std::optional<T> value;
  std::string refusal;

  const T& operator*() const { return value ? *value : throw std::runtime_error("refused: " + refusal); }
  const T* operator->() const { return &**this; }
};

// A guest who asks for one thing at a time, and waits for the answer.
class Customer {
 public:
  Record<std::string> pushed;  // "message chips diamonds" for money, the name of an achievement, a notice
  Guest guest;
  CarromJabber& jabber = guest.jabber;

  Customer(std::uint16_t port, const std::string& name) : guest(port, name) {
    jabber.OnPlayerUpdateMoneyReceived.add(
        [this](const std::string& chips, const std::string& gems, const std::string& message, auto&...) {
          pushed.add(message + " " + chips + " " + gems);
        });
    jabber.OnNewAchievement.add([this](const AchievementData& reached) { pushed.add(reached.name); });
    jabber.IncomingNewNotification.add(
        [this](const Notification& notice) { notices_.add(notice.notification); });
    if (!guest.logIn()) throw std::runtime_error(name + " isn't let in");
    news();
  }

  // Gives the first thing that the success carries; a refusal is all that the error carries.
  template <class First, class... Rest, class... Why>
  auto ask(Event<First, Rest...>& success, Event<Why...>& error, const std::function<void()>& call) {
    using Answer = Outcome<std::decay_t<First>>;
    const auto answers = std::make_shared<Record<Answer>>();
    success.add([answers](First first, Rest...) { answers->add({first, ""}); });
    error.add([answers](Why... why) { answers->add({{}, join({text(why)...}, " | ")}); });
    call();
    return answers->wait(1).at(0);
  }

  // What was pushed since the last call.
  std::vector<std::string> news() {
    achievements();
    const auto all = pushed.wait(0);
    return {all.begin() + std::exchange(heard_, std::ssize(all)), all.end()};
  }

  std::vector<AchievementData> achievements() {
    return *ask(jabber.OnAchievementsRetrieved, jabber.OnAchievementsRetrieveError,
                [&] { jabber.GetCarromAchievements(); });
  }
  CashTourneyStruct overview() {
    return *ask(jabber.OnGetCashTourneySuccess, jabber.OnGetCashTourneyError,
                [&] { jabber.getTourneyInfo(); });
  }
  std::vector<std::string> tokenHistory() {
    const auto history = ask(jabber.OnGetTokenTransactionSuccess, jabber.OnGetTokenTransactionError,
                             [&] { jabber.getTokenTransactionInfo(); });
    std::vector<std::string> rows;
    for (const auto& row : history->MyTransaction) rows.push_back(row->money + " " + row->status);
    return rows;
  }

  Outcome<std::string> askCode(const std::string& number) {
    const std::size_t before = notices_.wait(0).size();
    const auto sent =
        ask(jabber.OnAskOtpSuccess, jabber.OnAskOtpError, [&] { jabber.askOtp(server(), {number}); });
    if (!sent.value) return {{}, sent.refusal};
    const std::string notice = notices_.wait(before + 1).back();
    return {notice.substr(notice.find_first_of("0123456789"), 4), ""};
  }
  std::string verify(const std::string& code, const std::string& number) {  // why not
    VarifyOtp typed;
    typed.OTP = code;
    typed.mobileNumber = number;
    return ask(jabber.OnVarifyOtpSuccess, jabber.OnVarifyOtpError, [&] { jabber.varifyOtp(server(), typed); })
        .refusal;
  }
  void verify(const std::string& number) { EXPECT_EQ(verify(*askCode(number), number), ""); }

  static Jid server() { return Jid("game.localhost"); }

 private:
  static std::string text(const std::string& value) { return value; }
  static std::string text(bool value) { return show(value); }

  Record<std::string> notices_;
  std::ptrdiff_t heard_ = 0;
};

// A service with a folder, whose clock is set and which can be started anew.
class KeptService : public ::testing::Test {
 protected:
  TemporaryFolder folder;
  server::Services* services = nullptr;
  std::optional<server::GameService> service;

  KeptService() {
    engine::setDataDirectory(folder.path);
    restartAt(kNoon);
  }

  void restartAt(std::int64_t seconds) {
    service.emplace(0, [&](server::GameService& opened) {
      opened.clock.set(seconds * 1000);
      services = &server::addStandardAnswers(opened, {.introduction = std::chrono::milliseconds(1)},
                                             {.folder = folder.path / "service"});
    });
  }
  void setClock(std::int64_t seconds) {
    service->run([&] { service->clock.set(seconds * 1000); });
  }
  Customer come(const std::string& name) { return {service->port(), name}; }

  static std::string download(const std::string& url) {
    const engine::HttpCall call = engine::get(url);
    while (!call.done()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return call.reply().ok() ? call.reply().bytes : "";
  }
  static bool isPicture(const std::string& url) { return download(url).starts_with("\x89PNG"); }
};

}  // namespace carrom::testing
