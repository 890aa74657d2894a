/*
 * Offers a fixed list of games, each with a picture and a page on this service. The constructor
 * registers both under paths made by pathOf, and the answer to the promotions query builds its
 * addresses with the same function, so the two can't drift apart. The setting affects the answer
 * only: the pages are served either way.
 */
#include "server/web/Promotions.h"

#include "base/Settings.h"

namespace carrom::server {
namespace {

constexpr struct {
  const char *name, *file;
} kGames[] = {{"Kite Duel", "kite"}, {"Marble Lane", "marbles"}, {"Paper Boats", "boats"}};

// The picture's address is relative: on /promotions/kite.html, "kite.png" leads to
// /promotions/kite.png.
constexpr const char* kPage = R"(<!DOCTYPE html>
<html lang="en">
<head><meta charset="utf-8"><title>{0}</title></head>
<body style="font: 18px/1.5 Lato, sans-serif; text-align: center; margin: 3em">
<img src="{1}.png" alt=""><h1>{0}</h1><p>This game is made up. It shows how a promotion looks.</p>
</body>
</html>
)";

std::string pathOf(const char* file, const char* ending) {
  return std::string("/promotions/") + file + ending;
}

}  // namespace

Promotions::Promotions(Services& all) : Subject(all) {
  for (const auto& [name, file] : kGames) {
    // The asset path repeats the web path, so "kite" is read from pictures/promotions/kite.png.
    services.http.serveAsset(pathOf(file, ".png"), "pictures" + pathOf(file, ".png"));
    services.http.serveBytes(pathOf(file, ".html"), fill(kPage, {name, file}));
  }
  answer("game:iq:promotions", &Promotions::list);
}

Result Promotions::list(const Request& request) {
  return answerTo(request, [this](Writer& query) {
    // Read again for each query; when it is off, the answer has no app entries.
    if (!toBool(setting("promote_games"))) return;
    for (const auto& [name, file] : kGames)
      query.child("app")
          .text("name", name)
          .text("imageurl", services.http.urlOf(pathOf(file, ".png")))
          .text("applink", services.http.urlOf(pathOf(file, ".html")));
  });
}

}  // namespace carrom::server
