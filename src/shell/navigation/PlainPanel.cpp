/*
 * Fills a panel for a part of the game that isn't there yet: a title, a back button and a card
 * with an icon, a promise and a GO BACK button. That button calls the PlainPanel component added
 * to the same object, which asks the navigator to go back. The component also takes the loading
 * sign away when it is enabled.
 */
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
    {"Messages", {"bell", "Here you will read the news about the game."}},
};

class PlainPanel : public Component {
 public:
  void back() { MainApplication::screenSwitcher->goBack(); }

 protected:
  void onEnable() override { hideLoading(); }  // there is nothing to wait for
};

}  // namespace

void buildPlainPanel(Object& panel) {
  // The panel's name must be a key of the map, since at throws std::out_of_range for others;
  // "Messages" brings the bell.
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
