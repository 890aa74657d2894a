/*
 * Pushes a fixed table of notices to a player after login, one stanza for each row. The
 * constructor offers the pictures over HTTP and hooks `greet` to `loggedIn`; `greet` then writes
 * the rows in their order.
 */
#include "server/Notices.h"

#include "base/Settings.h"

namespace carrom::server {
namespace {

constexpr struct {
  // A null `picture` or `key` leaves its field out of the notice.
  const char *heading, *message, *picture, *key;
} kNotices[] = {
    {"Welcome to the board",
     "Chips and diamonds here are play money, so bet boldly: whoever has lost all chips gets new ones.",
     nullptr, nullptr},
    {"The store is open", "Packs of chips and diamonds, and free chips for a video. No money is taken.",
     "/notices/strikers.png", "open_shop"},
};

}  // namespace

Notices::Notices(Services& all) : Subject(all) {
  // The path in the table serves twice: `/notices/strikers.png` is the address, and
  // `pictures/notices/strikers.png` the asset.
  for (const auto& notice : kNotices)
    if (notice.picture) services.http.serveAsset(notice.picture, std::string("pictures") + notice.picture);
  services.loggedIn.add([this](const Jid& player) { greet(player); });
}

void Notices::greet(const Jid& player) {
  for (const auto& notice : kNotices)
    services.push(player, "zelvo:game:adminmessage", [&](Writer& query) {
      query.text("type", "alert").text("head", notice.heading).text("message", notice.message);
      if (notice.picture) query.text("imageurl", services.http.urlOf(notice.picture));
      if (notice.key) query.text("url", "http://" + setting("deep_link_host") + "/carrom?" + notice.key);
    });
}

}  // namespace carrom::server
