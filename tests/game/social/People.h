/*
 * Extends the lobby fixture with what the tests of friends and lists share: made-up players and
 * pictures, typing, dragging, waiting for downloads, and a one-line summary of the challenge that
 * was set up. Tests derive from it, and its constructor gives each of them chips before their own
 * set-up runs.
 */
#pragma once

#include <gmock/gmock.h>

#include <chrono>

#include "game/Lobby.h"
#include "shell/LoginActivity.h"
#include "social/friends/InviteFriendNewUI.h"

// The lobby with players whom a test makes up.
class People : public Lobby {
 protected:
  People() {
    carrom::LoginActivity::isResponseAvaialable = true;
    pushMoney(5000);
  }
  // A static list, emptied here so that no test passes its friends on.
  ~People() override { carrom::InviteFriendNewUI::NotPlayingfriend.clear(); }

  static carrom::Handle<carrom::Friend> add(const std::string& name, bool online = false) {
    const auto player = befriend(name, core().FriendStore);
    player->setStatus(online ? "online" : "offline");
    return player;
  }
  // Tests choose an unusual width and later recognise the picture by it.
  static carrom::PictureBytes picture(int width) {
    return carrom::make<const std::string>(engine::Texture(width, 4, {9, 9, 9, 255}).toPng());
  }
  static engine::Object& canvas() { return carrom::CanvasScript::m_CanvasScript->object(); }

  void type(const std::string& field, const std::string& text) {
    // The press gives the field the focus, without which the typed text would not reach it.
    press(field);
    input.type(text);
    frames(3);
  }
  void drag(engine::vec2 from, engine::vec2 way) {
    input.press(0, from);
    for (int step = 1; step <= 10; ++step) {
      frames(1);
      // Ten equal steps, the last exactly at the end point, where the finger rests for a frame
      // before it is lifted.
      input.drag(0, from + way * (static_cast<float>(step) / 10));
    }
    frames(1);
    input.release(0, from + way);
    frames(2);
  }

  // A download takes real time.
  template <class Condition>
  void untilFetched(const Condition& condition) {
    // Measured by the real clock, since frames pass much faster than a download. After 60 seconds
    // it throws, so a download that never ends fails the test and does not hang it.
    for (const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60); !condition();
         frames(1))
      if (std::chrono::steady_clock::now() > end) throw std::runtime_error("waited in vain");
  }

  // "name level word address", and "free" for free style.
  static std::string challenged() {
    const carrom::OutGameParent& match = setUp();
    if (!match.IsChallengeFriend) return "";
    return match.OppName + " " + match.OppLevel + " " + match.gameMode + " " + match.TableData_.friendId_ +
           (match.IsFreeStyle ? " free" : "");
  }
};
