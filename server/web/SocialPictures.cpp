/*
 * Answers picture lookups for social accounts with one of a few stock faces. The constructor
 * registers the face files, then a lookup for each account already on record, and then listens for
 * logins to cover newcomers. The lookups are handlers in memory, so they are built anew at each
 * start.
 */
#include "server/web/SocialPictures.h"

#include <numeric>

#include "records/JidToIdConvertor.h"

namespace carrom::server {
namespace {

constexpr unsigned kFaces = 3;

// Numbers wrap round: 0 gives face1.png, 2 gives face3.png and 3 gives face1.png again.
std::string faceFile(unsigned number) { return "face" + std::to_string(number % kFaces + 1) + ".png"; }

}  // namespace

SocialPictures::SocialPictures(Services& all) : Subject(all) {
  for (unsigned face = 0; face < kFaces; ++face)
    services.http.serveAsset("/social/" + faceFile(face), "pictures/social/" + faceFile(face));
  // In GLOB the underscore stands for itself, while in LIKE it would match any character.
  for (const Account& known : accounts.where("node GLOB 'fb_*'")) offer(known.address);
  // A repeated login replaces the handler with an equal one.
  services.loggedIn.add([this](const Jid& player) { offer(player); });
}

// The game takes the third member of the first.
void SocialPictures::offer(const Jid& player) {
  if (!player.Node().starts_with(JidToIdConvertor::FACEBOOK_ID_PREFIX)) return;
  const std::string id = JidToIdConvertor::getIdFromJabberId(player);
  // The sum of the character codes picks the face, so an id keeps its face: "12" gives 49 + 50 =
  // 99, and 99 % 3 = 0 means face1.png.
  const std::string url =
      services.http.urlOf("/social/" + faceFile(std::accumulate(id.begin(), id.end(), 0u)));
  services.http.serve("/social/v2.1/" + id + "/picture", [url](const HttpRequest&) {
    return HttpReply{R"({"data":{"height":200,"is_silhouette":false,"url":")" + url + R"(","width":200}})",
                     "application/json"};
  });
}

}  // namespace carrom::server
