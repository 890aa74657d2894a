// How long a screen with well over a hundred widgets takes to draw, and, called as "bench_widgets FILE.png
// WIDTH HEIGHT", what it looks like.
#include <benchmark/benchmark.h>

#include <iostream>

#include "engine/system/Input.h"
#include "engine/system/Window.h"
#include "engine/widgets/Widgets.h"
#include "ui/Theme.h"

using namespace carrom;

namespace {

// Offsets count from the named corner or edge with y upwards, so what hangs from the top has a
// negative y and what stands on the bottom a positive one.
void buildLobby(Object& canvas) {
  night(canvas);
  Object& me = panel(canvas, "Me", at(kTopLeft, {220, 56}, {12, -12}), Picture::kRoundEnds);
  avatar(me, "Face", at(kLeft, {38, 38}, {9, 0}));
  timeRing(me, "Ring", at(kLeft, {46, 46}, {5, 0})).setFill(0.7f);
  label(me, "Name", at(kLeft, {130, 22}, {58, 9}), "Guest 204", kNameType, kLeft);
  label(me, "Level", at(kLeft, {40, 16}, {58, -10}), "Lv. 12", kSmallType, kLeft);
  progress(me, "Xp", at(kLeft, {96, 7}, {100, -10})).setFill(0.64f);
  counter(canvas, "Diamonds", at(kTopRight, {120, 36}, {-16, -16}), "diamond", "10");
  counter(canvas, "Chips", at(kTopRight, {120, 36}, {-146, -16}), "chip", "24,500");

  label(canvas, "Title", at(kTopLeft, {300, 60}, {40, -76}), "Carrom", kTitleType, kLeft);
  const struct {
    const char *name, *icon, *title, *text;
  } kChoices[] = {{"Online", "globe", "Play online", "Find an opponent anywhere"},
                  {"Two", "friends", "Two players", "On this device"},
                  {"Campaign", "star", "Campaign", "World 1 · Level 14"},
                  {"Tourneys", "trophy", "Tourneys", "2 events live"}};
  for (int i = 0; const auto& one : kChoices) {
    // Each choice is 56 high and starts 69 below the one before, at -150, -219, -288 and -357,
    // which leaves gaps of 13. Only the first gets true as its last argument.
    choice(canvas, one.name, at(kTopLeft, {293, 56}, {40, -150.f - 69 * float(i)}), one.icon, one.title,
           one.text, i == 0);
    ++i;
  }
  // The index moves on inside the call, so the buttons stand at x 40, 115, 190 and 265; being 67
  // wide, they are 8 apart.
  for (int i = 0; const char* name : {"Store", "Friends", "Ranks", "Rewards"})
    quietButton(canvas, name, at(kBottomLeft, {67, 32}, {40 + 75.f * float(i++), 14}), name);

  Object& card = panel(canvas, "Friends online", at(kRight, {280, 340}, {-16, -24}));
  label(card, "Heading", acrossTop(48), "Friends", kHeadingType);
  TextInput& search = textInput(card, "Search", acrossTop(36, 48, 12), "Find a player");
  search.setValue("Zoë 😀");
  // The insets keep the list clear of its neighbours: 92 at the top for the heading of 48 and the
  // search field of 36, and 60 at the bottom for the group of 56. In a card 340 high, 188 remain.
  ScrollView& friends = list(card, "List", filling(12, 60, 12, 92));
  // The names put text drawing to work: letters that join or combine, scripts that run from right
  // to left, an emoji, and a name too long for a short row.
  const char* kNames[] = {"Priya Nair",
                          "प्रिया नायर",
                          "محمد الأحمد",
                          "Łukasz Żółć",
                          "山田太郎 🎯",
                          "நித்யா ராமன்",
                          "A player with a very long name indeed",
                          "Дмитрий",
                          "שלום",
                          "김민준",
                          "Ayşe",
                          "สมชาย"};
  // Twelve rows of 44 need at least 528, far more than the list's height, so most of them lie
  // outside it until it scrolls.
  for (int i = 0; const char* name : kNames) {
    Object& row = well(friends.content, "Row", nextRow(friends, 44)).object();
    avatar(row, "Face", at(kLeft, {32, 32}, {8, 0}));
    label(row, "Name", filling(48, 18, 84, 6), name, kNameType, kLeft);
    // The remainder is 0 for rows 0, 3, 6 and 9, so these four have the text with a colour tag and
    // the other eight the plain one.
    label(row, "State", filling(48, 4, 84, 24), i % 3 ? "online" : "<color=yellow>in a match</color>",
          kSmallType, kLeft);
    button(row, "Invite", at(kRight, {72, 30}, {-8, 1}), "INVITE");
    ++i;
  }
  Object& bottom = group(card, "Bottom", acrossBottom(56, 0, 12));
  slider(bottom, "Volume", at(kLeft, {150, 43}, {0, 0}), 0.6f);
  toggle(bottom, "On", at(kRight, {60, 43}, {0, 0}), true);
  toggle(bottom, "Off", at(kRight, {60, 43}, {-58, 0}), false);
  roundButton(canvas, "Menu", at(kTopLeft, {46, 46}, {240, -17}), "menu");
  roundButton(canvas, "Chat", at(kTopLeft, {46, 46}, {294, -17}), "chat").usable = false;
}

// Only the picture can show this dialog; the benchmark draws the lobby alone.
void buildDialog(Object& canvas) {
  Object& ask = dialog(canvas, "Leave", {347, 220});
  confetti(canvas, "Confetti");
  label(ask, "Heading", acrossTop(36, 16, 24), "Leave the match?", kHeadingType);
  paragraph(ask, "Text", acrossTop(60, 56, 24),
            "Your opponent wins the bet of <color=yellow>1,000 chips</color> if you go now.");
  // Two buttons of 139 with 27 at either side take 332 of the dialog's 347, which leaves 15
  // between them.
  button(ask, "Yes", at(kBottomLeft, {139, 43}, {27, 30}), "YES");
  playButton(ask, "No", at(kBottomRight, {139, 43}, {-27, 30}), "NO");
}

struct Show {
  // Must stay above the window: members are initialised in the order of their declaration, and the
  // window's reference comes from this engine.
  Engine engine;
  Window& window;
  Show(int width, int height) : window(engine.add<Window>("widgets", width, height)) {
    // Otherwise the time could include waiting for a steady pace, or cover only the pixels that
    // changed.
    window.paced = window.thrifty = false;
    engine.add<Input>();
    engine.add<Widgets>();
    buildLobby(Canvas::create("Lobby"));
  }
};

void drawWidgets(benchmark::State& state) {
  Show show(1280, 720);
  // Half a second of the game's time passes untimed, so that work done once at the beginning
  // doesn't count.
  for (int i = 0; i < 30; ++i) show.engine.frame(1 / 60.f);
  for (auto _ : state) show.engine.frame(1 / 60.f);
  // Counted after the loop, over all roots, so that the count costs no measured time.
  int count = 0;
  for (const Object* root : show.engine.roots())
    count += static_cast<int>(root->getAllBelow<Widget>(false).size());
  state.counters["widgets"] = count;
}
BENCHMARK(drawWidgets)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int count, char** arguments) {
  // The program's own name counts as one: FILE, WIDTH and HEIGHT make 4. A further word, whatever
  // it says, makes 5 and adds the dialog.
  if (count == 4 || count == 5) {
    Show show(std::atoi(arguments[2]), std::atoi(arguments[3]));
    if (count == 5) buildDialog(Canvas::create("Dialogs", 1));
    // As many frames as the benchmark lets pass before it measures, so the lobby has reached the
    // same moment in the picture.
    for (int i = 0; i < 30; ++i) show.engine.frame(1 / 60.f);
    show.window.savePicture(arguments[1]);
    show.engine.frame(1 / 60.f);
    return 0;
  }
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
