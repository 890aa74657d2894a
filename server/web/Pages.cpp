/*
 * Turns one table of texts into finished web pages and makes some of them known to players. The
 * constructor fills the frame with each row and registers the result under the row's path, so a
 * request later only gets bytes that are already made. It then adds a listener that puts the
 * addresses into a player's set-up while that is being written.
 */
#include "server/web/Pages.h"

namespace carrom::server {
namespace {

// {0} is the title, used for the tab and the heading; {1} is the text, which must be ready HTML.
constexpr const char* kFrame = R"(<!DOCTYPE html>
<html lang="en">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>{0}</title></head>
<body style="font: 18px/1.5 Lato, sans-serif; max-width: 36em; margin: 3em auto; padding: 0 1em">
<h1>{0}</h1>
{1}</body>
</html>
)";

constexpr struct {
  const char *field, *path, *title, *text;  // `field` names its address in the set-up, if it is there
} kPages[] = {
    {"tnc_url", "/tnc.html", "Terms and Conditions", R"(
<p>This game service runs on your own machine, for you and whoever plays there with you.</p>
<p>Chips and diamonds are play money. They cost nothing, and can't be exchanged for anything.</p>
<p>Chips change hands only when a match has a winner. Whoever leaves a match, or misses three turns in a row,
loses it. Whoever has lost all chips gets new ones.</p>
<p>An account belongs to the first password that it was opened with.</p>
)"},
    {"privacy_url", "/legal.html", "Privacy Policy", R"(
<p>This game service listens on your own machine only, and sends nothing anywhere else.</p>
<p>It keeps your name and picture, what you own, and your results and progress. Of your password it keeps only a
salted hash. Other players here see your name, picture, chips and results.</p>
<p>All of it lies in one file, accounts.db, and its spare copy, in the service's folder; only you can read them.
Delete that folder while the service is stopped, and the service has forgotten everybody.</p>
)"},
    {nullptr, "/download.html", "Get the game", R"(
<p>Carrom for two: nine white and nine black pieces, a red queen, and a striker to flick.</p>
<p>The game is on this machine already. In its folder, <code>./play</code> opens it, and <code>./play two</code>
opens a window for each of you.</p>
)"},
};

}  // namespace

Pages::Pages(Services& all) : Subject(all) {
  // The paths must end in .html, since serveBytes takes the content type from the end of the path.
  for (const auto& page : kPages) services.http.serveBytes(page.path, fill(kFrame, {page.title, page.text}));
  services.writingSetUp.add([this](const Jid&, Writer& query) {
    // The download page has a null field, so it is served but not announced here.
    for (const auto& page : kPages)
      if (page.field) query.text(page.field, services.http.urlOf(page.path));
  });
}

}  // namespace carrom::server
