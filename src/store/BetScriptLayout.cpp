/*
 * Builds the bet screen and keeps its look in step with the chosen bet. buildBetScreen creates the
 * widgets, stores them in the BetScript and connects their events to its methods. What depends on
 * the bet is set in one listener to betShown, such as the piles, the notches and the usable
 * buttons. It reads the state of the widgets, so BetScript has to set that before it sends the
 * event.
 */
#include "shell/navigation/Tap.h"
#include "store/BetScript.h"

namespace carrom {
namespace {

constexpr float kAmountsHeight = 200;

struct Amount {
  Ref<Object> display;
  Ref<Text> text;
  Ref<ChipPile> pile;
};

// An amount below its heap of chips.
Amount addAmount(Object& amounts, const char* name, int side, Colour ink) {
  Object& field = well(amounts, name, share(side, 2, 44)).object();
  field.get<Picture>()->corner = kPanelCorner;
  lamp(field, at(kCentre, {220, 150}, {0, 4}), faded(side ? kSaffron : kTeal, 0.22f));
  Object& pile = group(field, "Pile", at(kBottom, {120, 80}, {0, 66}));
  pile.setLocalScale(1.15f);
  return {field, label(field, "Amount", acrossBottom(48, 6, 12), "", {36, Weight::kHeavy, ink}),
          pile.add<ChipPile>()};
}

// A notch in the track for each level.
void showNotches(Object& notches, const Slider& slider) {
  // With four levels most() is 3, which gives four notches at 0, 1/3, 2/3 and 1.
  const int count = static_cast<int>(slider.most()) + 1;
  if (notches.childCount() == count) return;
  for (Object* notch : notches.children()) notch->destroy();
  for (int i = 0; i < count; ++i) {
    // With a single level most() is 0, and the lower limit of 1 avoids dividing by it.
    const float along = static_cast<float>(i) / std::max(slider.most(), 1.f);
    shape(notches, "Notch", at({along, 0.5f}, vec2(6)), faded(kCream, 0.55f), Picture::kRoundEnds);
  }
}

}  // namespace

void buildBetScreen(Object& panel) {
  auto& screen = panel.add<BetScript>();
  ground(panel);
  on(backArrow(panel).clicked, screen, &BetScript::OnBackClciked);
  screen.matchText = heading(panel, "Choose your bet").line;
  screen.matchText->marked = false;
  screen.MyChips = chipsCounter(panel);

  Object& card =
      carrom::panel(column(panel, "Middle", 560, 96, kHeaderHeight + 6), "Card", filling(), kDialogCorner);
  Object& amounts = group(card, "Amounts", acrossTop(kAmountsHeight, 18, 18));
  const Amount bet = addAmount(amounts, "BetAmount", 0, kCream),
               win = addAmount(amounts, "WinAmount", 1, kSaffron);
  screen.BetAmountDisp = bet.display;
  screen.BetAmountText = bet.text;
  screen.WinAmountDisp = win.display;
  screen.WinAmountText = win.text;
  // The arrow stands in the gap of 44 between the wells: from -34 to -10, with 10 free on either
  // side.
  icon(win.display, "Becomes", at(kLeft, {24, 24}, {-34, 0}), "next", kGold);
  constexpr Type kCaption{14, Weight::kHeavy, kGold};
  screen.WinText = label(win.display, "WinText", acrossTop(22, 10), "YOU WIN", kCaption);
  screen.DisplayText = label(amounts, "DisplayText", filling(), "", kCaption);

  Object& none = icon(card, "NoBets", at(kCentre, vec2(72), {0, 36}), "chip").object();

  screen.waiting = group(card, "Waiting");
  spinner(screen.waiting, "Spinner", at(kCentre, {40, 40}, {0, 20}));
  label(screen.waiting, "Text", at(kCentre, {300, 24}, {0, -24}), "Loading the bets", kPaleType);

  Object& steps = group(card, "Steps", acrossBottom(kTouch, 20, 18));
  Slider& levels = slider(steps, "BetSlider", filling(kTouch + 6, 0, kTouch + 6, 0), 0);
  // BetScript uses the value as an index into its levels, so it has to be whole.
  levels.wholeNumbers = true;
  screen.BetSlider = levels;
  on(levels.changed, screen, &BetScript::OnSliderValueChange);
  Object& notches = group(levels.handle->parent(), "Notches");
  // The notches were added after the handle, which now goes last to be drawn above them.
  levels.handle->moveToLast();
  Button &minus = roundButton(steps, "Minus", at(kLeft, vec2(kTouch)), "minus"),
         &plus = roundButton(steps, "Plus", at(kRight, vec2(kTouch)), "plus");
  tap(minus, screen, &BetScript::OnMinusClicked);
  tap(plus, screen, &BetScript::OnPlusClicked);

  // Both buttons share this place, as BetScript never shows the two together.
  const Place below = at(kBottom, {256, 52}, {0, 24});
  Button &play = playButton(panel, "PlayBet", below, "PLAY"),
         &buy = button(panel, "BuyChips", below, "BUY CHIPS");
  on(play.clicked, screen, &BetScript::OnPlayClicked);
  on(buy.clicked, screen, &BetScript::OnBuyChipsButtonClicked);
  screen.PLayButton = play.object();
  screen.BuyChipsButton = buy.object();

  // The structs bet and win are local and so are copied, while the widgets held by reference
  // belong to the panel.
  screen.subscriptions += screen.betShown.listen([&, bet, win] {
    const bool offered = levels.object().activeSelf();
    steps.setActive(offered);
    none.setActive(!offered && !screen.waiting->activeSelf());
    // Without bets the heading is all that the card has to say.
    Text& display = *screen.DisplayText;
    (offered ? share(0, 2, 44) : filling(0, -140, 0, 0))(*display.object().rect());
    // 200 / 2 - 21 = 79 lifts the heading to the height of WinText, whose middle lies 10 + 22 / 2
    // = 21 below the top.
    display.object().rect()->anchoredPosition.y += offered ? kAmountsHeight / 2 - 21 : 0;
    display.size = offered ? kCaption.size : 20;
    // The lowest bet still shows 0.14 of the win's pile and the highest a full one. The bet's own
    // pile is half as high, because the win is twice the bet.
    const float height = 0.14f + 0.86f * levels.factor();
    bet.pile->setShare(height / 2);
    win.pile->setShare(height);
    bet.text->colour = buy.object().activeSelf() ? kDanger : kCream;
    minus.usable = levels.value() > 0;
    plus.usable = levels.value() < levels.most();
    showNotches(notches, levels);
  });
}

}  // namespace carrom
