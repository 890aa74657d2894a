/*
 * Gives the tourney screens their shared requests, wording and looks. The requests go through
 * askService, which checks the connection and login first and shows the loading sign after
 * sending. The wording is derived from the mode, the event id or the user, and drawLayout paints a
 * small board from the pieces that layoutOf accepts.
 */
#include "tourney/TourneyParts.h"

#include "app/MainApp.h"
#include "base/Settings.h"
#include "board/BoardSize.h"
#include "shell/MainApplication.h"
#include "shell/navigation/Tap.h"
#include "tourney/entry/Entry.h"

namespace carrom {

void askService(const std::function<void(MainApp&)>& request) {
  if (!passes(kService)) return;
  // Runs before askService returns, so callers may capture their arguments by reference. If the
  // check above fails, neither the request nor the loading sign follows.
  request(core());
  showLoading();
}

void askEventLeaderBoard(const std::string& eventId) {
  askService([&](MainApp& app) { app.getEventLeaderBoard(eventId); });
}
void askWallet() { askService(&MainApp::getMoneyTransactionInfo); }
void askTokenHistory() { askService(&MainApp::getTokenTransactionInfo); }

bool isPotFast(CashTourneyCampaignGameType mode) { return mode != CashTourneyCampaignGameType::TIMER_MODE; }
const char* modeName(CashTourneyCampaignGameType mode) {
  return isPotFast(mode) ? "POT FAST" : "TIME ATTACK";
}
const char* modeIcon(CashTourneyCampaignGameType mode) { return isPotFast(mode) ? "bolt" : "clock"; }

// Without a colon, find gives npos, and npos + 1 wraps to 0: the whole id is kept, so "42" becomes
// "#42".
std::string serialOf(const std::string& eventId) { return "#" + eventId.substr(eventId.find(':') + 1); }

std::string twoDigits(std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

std::string playerName() {
  const auto user = MainApplication::mApp->m_currentUser;
  return user && !user->FriendName().empty() ? user->FriendName() : "..";
}

std::string downloadLink() { return "https://" + setting("deep_link_host") + "/carrom/carrom.php"; }

void shareText(const std::string& text, const std::string& package) {
  if (connected()) MainApplication::mApp->ShareVia(text, "Brimble!", package);
}

// --- Looks

Button& faceButton(Object& parent, std::string name, const Place& place, std::string text, const char* face) {
  Button& made = playButton(parent, std::move(name), place, std::move(text));
  Picture& plate = *made.object().get<Picture>();
  plate.colour = kWhite;
  plate.colourBelow.reset();
  setFace(made.object(), face);
  return made;
}

void setFace(Object& button, const char* face) { button.get<Picture>()->texture = Texture::named(face); }

void drawLayout(Object& view, const Tourney& event) {
  constexpr float kLarger = 1.6f;  // than life, so that they can be told apart
  for (Object* old : view.children()) old->destroy();
  const vec2 size = view.rect()->size();
  constexpr float kHalf = kBoardHalf + kFrameWidth;
  // The board is fitted to the width. A view of 200 by 120 shows 0.6 of it, the part from 0.4 to
  // 1; a view taller than wide shows the whole.
  const float scale = size.x / (2 * kHalf), shown = std::min(size.y / size.x, 1.f);
  Picture& board = shape(view, "Board", filling(), kWhite, 8);
  board.texture = Texture::named("board");
  board.part = {0, 1 - shown, 1, shown};
  board.edgeColour = rgb(0x4a1d15);
  board.edge = 3;
  board.object().add<Clip>();
  for (const UnitCarromen& one : layoutOf(event)) {
    // Locations count from the middle of the board, while the picture is placed from its top: a
    // piece at the far edge, z = kHalf, gets 0. Half a side is added below because the piece hangs
    // from its top.
    const vec2 middle = vec2(one.Location.x, one.Location.z - kHalf) * scale;
    const float side = 2 * kPieceRadius * scale * kLarger;
    piece(board.object(), at(kTop, vec2(side), middle + vec2(0, side / 2)),
          static_cast<PieceLook>(kindOf(one)))
        .edgeColour = rgb(0x2b1a12, 0.7f);
  }
}

}  // namespace carrom
