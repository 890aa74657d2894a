#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "server/Accounts.h"
#include "server/Database.h"
#include "server/GameService.h"
#include "server/play/Opponents.h"
#include "server/play/Tables.h"
#include "server/web/HttpSide.h"

// Each subject of the service is a class in a file of its own, with its tables and its answers:
//
//   #include "server/economy/Calendar.h"  // dayOf
//   class Gifts : public Subject {
//    public:
//     explicit Gifts(Services& all) : Subject(all) {
//       database.migrate("gifts", {"CREATE TABLE gifts (player TEXT, day INTEGER, UNIQUE (player, day))"});
//       services.http.serveAsset("/gift.png", "pictures/icons/gift.png");
//       services.loggedIn.add([this](const Jid& player) { offer(player); });
//       answer("carrom:iq:gift", &Gifts::take);
//     }
//
//    private:
//     void offer(const Jid& player) {
//       services.push(player, "carrom:iq:offer",
//                     [this](Writer& query) { query.text("image", services.http.urlOf("/gift.png")); });
//     }
//     Result take(const Request& request) {
//       const std::int64_t day = dayOf(clock.seconds());
//       if (!database.run("INSERT OR IGNORE INTO gifts VALUES (?, ?)", keyOf(request.player), day))
//         throw Refusal("Come back tomorrow.");
//       services.pay(request.player, {.chips = 500}, "Gift");
//       return answerTo(request);
//     }
//   };
//
// One line in StandardAnswers.cpp adds it: `services.add<Gifts>();`.
//
// An answer is one transaction. If it throws, or can't be committed, nothing of it is kept or pushed and the
// player gets an error; else its pushes leave, and then the answer. What is to follow the answer goes into
// `clock.after(0ms, …)`. A subject keeps its state in its tables; memory changes in `database.afterCommit`.
//
// Tests get the `Services` from `addStandardAnswers`, and use them inside `service.run`.
namespace carrom::server {

class Subject;

// What a service needs of its machine.
struct Premises {
  // For the database, and the profiles of its opponents; none: all is forgotten.
  std::filesystem::path folder = {};
  std::vector<std::string> game = {};  // the program that plays against a person alone, with any options
  std::uint16_t httpPort = 0;          // 0: a free one
};

// What a player gets; a negative amount is a price.
struct Payment {
  std::int64_t chips = 0;
  int gems = 0;
  std::int64_t xp = 0;
};

// What all subjects stand on. It lasts as long as its service, and is used on that one's thread.
class Services {
 public:
  Services(GameService& running, TableTimes times, const Premises& premises);
  ~Services();

  GameService& service;
  Clock& clock;
  Database database;
  Accounts accounts;
  Opponents opponents;
  Tables tables;  // `tables.matchEnded` is raised within the transaction of a result
  HttpSide http;

  // Of players, by their full address. Each listener has a transaction of its own, whose failure is logged.
  class PlayerEvent {
   public:
    explicit PlayerEvent(Services& services) : services_(services) {}
    void add(std::function<void(const Jid&)> listener);
    void operator()(const Jid& player) const { event_(player); }

   private:
    Services& services_;
    Event<const Jid&> event_;
  };
  PlayerEvent loggedIn{*this};  // the player has been told the set-up and the balance
  PlayerEvent left{*this};

  Event<const Jid&, Writer&> writingSetUp;  // to add to the set-up that a player gets at the login
  Event<const Jid&, Writer&> writingMoney;  // to add to every money push

  void answer(std::string_view ns, GameService::Answer call);  // in place of any other for that namespace
  // A transaction for which nobody waits, as at a time of the clock: false, and logged, if it fails.
  bool attempt(const std::function<void()>& work);

  // These leave behind the commit, and only to a player who is here.
  void push(const Jid& player, std::string_view ns, const Fill& fill);
  void push(const Jid& player, XmlElement stanza);
  void sendMoney(const Jid& player, const std::string& message = "Balance", const Fill& more = {});

  // Changes what a player owns, and sends the money push with that `message`; without one, none. Refuses with
  // "buy_chips" or "buy_gems" where there are too few. Chips that are at stake at a table can't be spent.
  void pay(const Jid& player, const Payment& payment, const std::string& message, const Fill& more = {});
  bool canPay(const Jid& player, const Payment& payment) const;

  template <class T, class... Arguments>
  T& add(Arguments&&... arguments) {
    auto made = std::make_unique<T>(*this, std::forward<Arguments>(arguments)...);
    return static_cast<T&>(*subjects_.emplace_back(std::move(made)));
  }
  template <class T>
  T& subject() const {  // one that has been added
    for (const auto& one : subjects_)
      if (auto* found = dynamic_cast<T*>(one.get())) return *found;
    throw std::logic_error("the service has no such subject");
  }

 private:
  void keepSpare();  // now, and each minute
  void welcome(const Jid& player);
  void helpOut(const Jid& player);
  void tellLevel(const Jid& player);

  std::vector<std::unique_ptr<Subject>> subjects_;
};

class Subject {
 public:
  Subject(const Subject&) = delete;
  virtual ~Subject() = default;

 protected:
  explicit Subject(Services& all)
      : services(all), database(all.database), accounts(all.accounts), clock(all.clock) {}

  template <class T>
  void answer(std::string_view ns, Result (T::*member)(const Request&)) {
    services.answer(
        ns, [this, member](const Request& request) { return (static_cast<T*>(this)->*member)(request); });
  }

  Services& services;
  Database& database;
  Accounts& accounts;
  Clock& clock;
};

void writeStakes(Writer& query);  // those that tables are played for

// What `Services::push` sends: an iq "set" with that `query`.
XmlElement pushTo(const Jid& player, std::string_view ns, const Fill& fill);

}  // namespace carrom::server
