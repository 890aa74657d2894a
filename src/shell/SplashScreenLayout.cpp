#include "scene/GameManagerLayout.h"
#include "shell/SoundManager.h"
#include "shell/SplashScreen.h"
#include "ui/Looks.h"

// Six pieces slide together on a round board, and the queen falls into their middle.
namespace carrom {
namespace {

// Seconds from the beginning. The logo's sound is made for them.
constexpr float kFirstPiece = 0.40f, kBetweenPieces = 0.07f, kQueen = 0.92f, kLogoDone = 1.45f;

constexpr float kBoard = 204, kPiece = 42;

// Changes something of an object so that it has arrived at a certain time.
template <class T, class Value>
void arrive(Object& object, Value from, Value to, float time, float duration, const Curve& curve = easeOut) {
  T& tween = addTween<T>(object, from, to, duration, time - duration, curve);
  tween.setValue(from);
  tween.play();
}

Object& piece(Object& board, const char* texture) {
  Picture& made = picture(board, "Piece", at(kCentre, vec2(kPiece)), texture);
  made.corner = Picture::kRoundEnds;
  made.shadow = 4;
  return made.object();
}

void buildEmblem(Object& logo) {
  constexpr float kSlide = 0.36f, kFall = 0.26f;  // seconds
  constexpr float kFar = 5 * kPiece;
  Picture& wood = picture(logo, "Emblem", at(kCentre, vec2(kBoard), {0, 12 * kGrid}), "logo");
  wood.corner = Picture::kRoundEnds;
  wood.shadow = 24;
  Object& board = wood.object();
  board.add<Entrance>(vec2(0), 0.8f, 0.35f);

  for (int i = 0; i < 6; ++i) {
    const float angle = glm::radians(120 - 60 * static_cast<float>(i));
    const vec3 way(std::cos(angle), std::sin(angle), 0);
    const float time = kFirstPiece + kBetweenPieces * static_cast<float>(i);
    Object& made = piece(board, i % 2 == 0 ? "Coin_white_v2 copy" : "Coin_black");
    arrive<TweenPosition>(made, kFar * way, kPiece * way, time, kSlide, easeIn);
    arrive<TweenAlpha>(made, 0.f, 1.f, time - kSlide / 3, 2 * kSlide / 3);
  }
  Object& queen = piece(board, "Coin_queen");
  arrive<TweenScale>(queen, vec3(2.6f), vec3(1), kQueen, kFall, easeIn);
  arrive<TweenAlpha>(queen, 0.f, 1.f, kQueen - kFall / 2, kFall / 2);

  // A ring of light goes out from where she lands.
  Picture& ring = shape(board, "Ring", filling(), faded(kGold, 0));
  ring.ring = 2;
  ring.object().moveToFirst();
  const Curve flash = [](float factor) { return factor <= 0 ? 0 : 1 - factor; };
  arrive<TweenScale>(ring.object(), vec3(1), vec3(1.28f), kQueen + 0.5f, 0.5f);
  arrive<TweenAlpha>(ring.object(), 0.f, 0.9f, kQueen + 0.5f, 0.5f, flash);
}

void buildName(Object& logo) {
  Object& name = gameTitle(logo, at(kCentre, {400, kGameTitle}, {0, -16.5f * kGrid}), kCentre);
  const vec3 place = name.localPosition();
  arrive<TweenPosition>(name, place - vec3(0, 3 * kGrid, 0), place, kQueen + 0.3f, 0.4f);
  arrive<TweenAlpha>(name, 0.f, 1.f, kQueen + 0.3f, 0.4f);
}

Object& buildLoader(Object& logo, Object& curtain) {
  constexpr vec2 kBar{32 * kGrid, kGrid};
  Object& loader = group(logo, "Loader", at(kCentre, {kBar.x, 6 * kGrid}, {0, -28 * kGrid}));
  loader.setActive(false);
  loader.add<Entrance>(vec2(0));
  Object& frame = shape(loader, "Bar", at(kTop, kBar), rgb(0x0a1117), Picture::kRoundEnds).object();
  frame.add<Clip>();
  auto& script = loader.add<SplashScreen>();
  script.liveMask = frame;
  script.liveFill =
      shape(frame, "Fill", at(kCentre, kBar, {-kBar.x, 0}), kSaffron, Picture::kRoundEnds).object();
  script.curtain = curtain;

  constexpr float kMiddle = 4 * kGrid;  // where the word ends and the dots begin
  constexpr vec2 kHalf{kBar.x / 2, 4 * kGrid};
  label(loader, "Text", at(kBottomLeft, kHalf, {kMiddle, 0}), "Loading", kSmallType, kRight);
  label(loader, "Dots", at(kBottomRight, kHalf, {kMiddle, 0}), "", kSmallType, kLeft)
      .object()
      .add<LoadingScript>();
  return loader;
}

// Loading begins when the logo stands, so that nothing disturbs its motion.
class Logo : public Component {
 public:
  Ref<Object> loader;

 protected:
  void onStart() override { start(play()); }

 private:
  Sequence play() {
    if (const auto sound = SoundManager::Play("LogoSound", vec3(0), 1))
      sound->object().surviveSceneLoads();  // it rings out in the lobby
    co_await realSeconds(kLogoDone);
    loader->setActive(true);
    // Drawn once behind the splash, the board is there at once when the first match begins.
    co_await frameEnd();
    Object& board = buildIdleBoard();
    co_await frameEnd();
    board.destroy();
  }
};

}  // namespace

void buildSplash() {
  Object::build("Splash", {}, [](Object& canvas) {
    canvas.add<Canvas>();
    night(canvas);
    Object& logo = group(canvas, "Logo");
    Object& curtain = night(canvas);  // the lobby has the same ground
    curtain.get<Picture>()->setAlpha(0);
    curtain.setActive(false);
    buildEmblem(logo);
    buildName(logo);
    logo.add<Logo>().loader = buildLoader(logo, curtain);
  });
}

}  // namespace carrom
