#pragma once

#include "LoopbackServer.h"
#include "game/ServedGame.h"

// The game before a service whose answers a test writes, and a web server with pictures.
class ScriptedEconomy : public ServedGame {
 protected:
  // "/3..." is a picture three points wide, "/words" is no picture, and all else is missing.
  carrom::testing::Record<std::string> fetched;
  LoopbackServer web{[this](const std::string& request) {
    if (request.empty()) return LoopbackServer::reply("400 Bad Request", "");  // it was cancelled
    const std::string path = request.substr(5, request.find(' ', 5) - 5);
    fetched.add(path);
    if (path == "words") return LoopbackServer::reply("200 OK", "No picture");
    const int width = carrom::toInt(path.substr(0, 1));
    return width ? LoopbackServer::reply("200 OK", engine::Texture(width, 1).toPng())
                 : LoopbackServer::reply("404 Not Found", "");
  }};

  const std::string earlierCrashes = crashes();

  ScriptedEconomy() { dialogs().currentDialogQueue.clear(); }
  ~ScriptedEconomy() override { EXPECT_EQ(crashes(), earlierCrashes); }

  // `content` is that of the query.
  void answer(const std::string& ns, const std::string& content) {
    service.run([&] {
      service.answers[ns] = [=](auto&) {
        return carrom::XmlElement::ForStr("<query xmlns='" + ns + "'>" + content + "</query>");
      };
    });
  }
  void refuse(const std::string& ns, const std::string& text) {
    service.run([&] {
      service.answers[ns] = [=](auto&) -> std::optional<carrom::XmlElement> {
        throw carrom::server::Refusal(text);
      };
    });
  }
  // A download that leaves nothing behind has ended when this was logged.
  void untilFailed(const std::string& url) {
    until([&] {
      return std::ranges::any_of(logged.wait(0),
                                 [&](auto& line) { return line.find(url + " has error") != line.npos; });
    });
  }
  static bool waiting() { return navigator().GetAlertScreenState() == carrom::AlertScreenState::LOADING; }
};
