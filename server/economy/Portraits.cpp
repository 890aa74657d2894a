/*
 * Serves player pictures over HTTP and builds the addresses for them. The handler reads only the
 * player; the version in the address is there to make it differ.
 */
#include "server/economy/Portraits.h"

#include "server/play/ComputerPlayers.h"

namespace carrom::server {

Portraits::Portraits(Services& all) : Subject(all) {
  services.http.serve("/portrait", [this](const HttpRequest& request) -> HttpReply {
    const auto player = request.parameters.find("of");
    const std::string picture = pictureOf(player == request.parameters.end() ? Jid() : Jid(player->second));
    // JPEG data starts with the bytes FF D8; whatever else is found goes out as PNG.
    return {picture, picture.starts_with("\xff\xd8") ? "image/jpeg" : "image/png"};
  });
}

std::string Portraits::urlOf(const Jid& player) const {
  const std::size_t version = std::hash<std::string>()(accounts.picture(player));
  return services.http.urlOf("/portrait?of=" + escapeUrl(keyOf(player)) +
                             "&version=" + std::to_string(version));
}

std::string Portraits::pictureOf(const Jid& player) const {
  const std::string own = fromBase64(accounts.picture(player)).value_or("");
  return own.empty() ? standInFace(player.Node()) : own;
}

}  // namespace carrom::server
