#include "shell/navigation/PlainPanel.h"

#include <map>

#include "shell/MainApplication.h"
#include "shell/navigation/Tap.h"
#include "ui/Theme.h"

namespace carrom {
namespace {

struct Promise {
  const char *icon, *text;
};

// By the name of the panel, which is also its title.
const std::map<std::string, Promise> kPromises = {
    {"Leaderboard", {"trophy", "Here you will see who has won the most chips."}},
    {"Messages", {"bell", "Here you will read the news about the game."}},
    {"Tourneys", {"trophy", "Here you will compete for the best score in timed events."}},
    {"Event Leaderboard", {"trophy", "Here you will see who leads a tourney."}},
    {"Mobile Number", {"lock", "Here you will confirm your number for tourneys."}},
    {"Wallet", {"store", "Here you will see what you have won in tourneys."}},
    {"Tourney", {"info", "Here you will read the rules and prizes of a tourney."}},
    {"Tourney Profile", {"player", "Here you will see how you have done in tourneys."}},
    {"Rewards", {"gift", "Here you will collect rewards for inviting friends."}},
    {"Tokens", {"clock", "Here you will see where your tokens came from and went."}},
};

class PlainPanel : public Component {
 public:
  void back() { MainApplication::screenSwitcher->goBack(); }

 protected:
  void onEnable() override { hideLoading(); }  // there is nothing to wait for
};

}  // namespace

void buildPlainPanel(Object& panel) {
  const Promise& promise = kPromises.at(panel.name);
  night(panel).get<Picture>()->solid = true;
  backButton(panel);
  label(panel, "Title", acrossTop(kTouch, 3 * kGrid, 15 * kGrid), panel.name, kHeadingType);

  Object& card =
      carrom::panel(panel, "Card", at(kCentre, {72 * kGrid, 57 * kGrid}, {0, -3 * kGrid}), kDialogCorner);
  Picture& medal =
      shape(card, "Medal", at(kTop, vec2(16 * kGrid), {0, -5 * kGrid}), kWell, Picture::kRoundEnds);
  medal.edgeColour = faded(kGold, 0.5f);
  icon(medal.object(), "Icon", at(kCentre, vec2(9 * kGrid)), promise.icon, kGold);
  label(card, "Heading", acrossTop(6 * kGrid, 23 * kGrid, 4 * kGrid), "Not in the game yet", kHeadingType);
  paragraph(card, "Text", acrossTop(9 * kGrid, 29.5f * kGrid, 9 * kGrid), promise.text);
  tap(playButton(card, "GoBack", at(kBottom, {30 * kGrid, 9 * kGrid}, {0, 5 * kGrid}), "GO BACK"),
      panel.add<PlainPanel>(), &PlainPanel::back);
}

}  // namespace carrom
