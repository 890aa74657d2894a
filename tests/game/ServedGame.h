#pragma once

#include <gmock/gmock.h>

#include <chrono>
#include <thread>

#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "engine/drawing/Texture.h"
#include "game/Game.h"
#include "game/WholeGame.h"
#include "server/StandardAnswers.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "support/Player.h"
#include "xmpp/XmppConstants.h"

// A service on this machine that writes down who comes and what they ask, and all that is logged.
struct WatchedService {
  carrom::testing::Record<std::string> logged;
  carrom::testing::Record<std::string> logins;   // "user@domain password"
  carrom::testing::Record<std::string> asked;    // the `query` of each request
  carrom::server::Services* services = nullptr;  // to be used inside `service.run`
  const carrom::server::Premises premises;
  carrom::server::GameService service{0, [this](auto& it) { watch(it); }};

  explicit WatchedService(const std::filesystem::path& folder = {}) : premises{.folder = folder} {
    carrom::setLog([this](const std::string& line) { logged.add(line); });
  }
  ~WatchedService() { carrom::setLog({}); }

  void restartService() {  // on the same port; it remembers only what is in its folder
    const auto port = service.port();
    std::destroy_at(&service);
    std::construct_at(&service, port, [this](auto& it) { watch(it); });
  }

 private:
  void watch(carrom::server::GameService& it) {
    services = &carrom::server::addStandardAnswers(it, {}, premises);
    carrom::setSetting("content_address", services->http.urlOf(""));
    it.admits = [this, admits = it.admits](const carrom::Jid& player, const std::string& password) {
      logins.add(player.BareJid().Str() + " " + password);
      return admits(player, password);
    };
    it.received.add([this](const carrom::Jid&, const carrom::XmlElement& stanza) {
      if (const auto* query = stanza.FirstElement()) asked.add(query->Str());
    });
  }
};

// The whole game with a guest who is logged in to that service. The game's clock stands still while it waits
// for the network, so no deadline passes but by `elapse`, however slow the machine is.
class ServedGame : protected WatchedService, public WholeGame {
 protected:
  explicit ServedGame(const std::filesystem::path& serviceFolder = {})
      : WatchedService(serviceFolder), WholeGame(service.port()) {
    untilLoggedIn();
  }
  ~ServedGame() override {
    settings().clearFbLoginCredentials();
    settings().LedgerDataToUpload = "";
    settings().SPLedgerDataToUpload = "";
    engine::preferences().remove("unsentReports");
  }

  static carrom::MainApp& core() { return *carrom::MainApp::m_mainApp; }
  static carrom::AppSettings& settings() { return carrom::AppSettings::Instance(); }
  static carrom::DialogManagerUI& dialogs() { return *navigator().getDialogManagerScript; }
  static std::string dialog() {  // "heading: text" of the one that is shown
    if (dialogs().currentDialogQueue.empty()) return "";
    const auto& shown = dialogs().currentDialogQueue.front();
    return std::string(carrom::trim(shown.headingText)) + ": " + shown.descriptionText;
  }
  // The newest one, or an empty text when none has come since the last call.
  std::string takeDialog() {
    auto& queue = dialogs().currentDialogQueue;
    if (queue.empty()) return "";
    const std::string text =
        std::string(carrom::trim(queue.back().headingText)) + ": " + queue.back().descriptionText;
    queue.clear();
    return text;
  }
  int widthOf(const std::string& file) const {  // 0 when there is none
    const auto bytes = engine::readFile(data.folder.path / file);
    return bytes ? engine::Texture::fromBytes(*bytes)->width() : 0;
  }

  template <class Condition>
  void until(const Condition& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) throw std::runtime_error("waited in vain");
      engine.frame(0);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  // Handles all that the thread of the connection has to say by now.
  void settle() {
    core().waitForConnection();
    engine.frame(0);
    core().ApplicationPause(false);
  }
  void elapse(int seconds) {
    for (int i = 0; i < seconds; ++i) {
      settle();
      engine.frame(1);
      settle();
    }
  }
  // Returns when the service has heard all that was asked, and the game all that the service has said.
  void roundTrip() {
    core().PdmList.clear();
    core().GetPdmsList();
    until([] { return !core().PdmList.empty(); });
    settle();
  }
  void untilLoggedIn() {
    until([] { return core().IsLoggedIn() && !core().PdmList.empty(); });
    roundTrip();
  }
  // Pictures come one after the other, so all that were asked for are there when a last one is.
  void untilPicturesHaveCome() {
    bool last = false;
    const auto listener = carrom::VCardManager::OnGetVCard.listen(
        [&](const carrom::VCardGetData& request) { last |= request.UserId == "last"; });
    carrom::VCardManager::GetVCard("last", "", "guests.localhost", false);
    until([&] { return last; });
    settle();
    roundTrip();
  }
  void untilRetryIsDue() {
    until([] { return core().IsRetryingLogin(); });
    settle();
  }
  void cut() {
    service.run([&] { service.cut(); });
    untilRetryIsDue();
  }
  int secondsToNextLogin() {
    int seconds = 0;
    for (; core().IsRetryingLogin(); ++seconds) {
      if (seconds > 100) throw std::runtime_error("no login is tried");
      carrom::advanceClock(1000);
      core().PumpEvents();
    }
    return seconds;
  }

  // An online match begins, of which only the game knows.
  void sitAtATable() {
    carrom::CarromTableData table = Game::onlineTable();
    table.playerInfo[1].playerJid = core().CurrentUser->FriendJid;
    table.tableState = carrom::ETableState::eTBLStateWaitingForTurn;
    core().BeginInvoke(carrom::CallbackMessages::MSG_TABLE_INFORMATION_RECEIVED, table);
    waitUntil([] { return navigator().currentScreen == carrom::screenItendifier::GAMEPLAY_SCREEN; });
    pass(1);
  }
  // So many answers say that the player sits at a table which the service doesn't have.
  void nameAClosedTable(int times) {
    service.run([&] {
      service.answers["game:iq:activetable"] = [times](auto&) mutable {
        const std::string table = times-- > 0 ? "<table>gone@game.localhost</table>" : "";
        return carrom::XmlElement::ForStr("<query xmlns='game:iq:activetable'>" + table + "</query>");
      };
    });
  }
  void push(const std::string& ns, const std::string& content, const std::string& from = "game.localhost",
            const std::string& type = "set") {
    const auto iq =
        carrom::XmlElement::ForStr("<iq xmlns='jabber:client' id='1' type='" + type + "' from='" + from +
                                   "'><query xmlns='" + ns + "'>" + content + "</query></iq>");
    const carrom::Jid me = core().MyId();
    ASSERT_TRUE(service.run([&] { return service.push(me, *iq); }));
    roundTrip();
  }
  std::vector<std::string> requestsOf(const std::string& ns) {
    auto all = asked.wait(0);
    std::erase_if(all, [&](const std::string& query) { return query.find('"' + ns + '"') == query.npos; });
    return all;
  }
  // Without those for the faces of the computer's players, which the leaderboard of each login brings.
  std::vector<std::string> cardRequests() {
    auto all = requestsOf("zelvo:game:vcards");
    std::erase_if(all, [](const std::string& query) { return query.find("computer_") != query.npos; });
    return all;
  }
  std::string crashes() const { return engine::readFile(data.folder.path / "GameCrash.txt").value_or(""); }
};
