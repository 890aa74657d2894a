// How fast the game is drawn: the board with all its pieces and shadows, and a hundred widgets above it, in a
// window of 1280 × 720. Needs a display: xvfb-run build/release/bench_drawing
#include <benchmark/benchmark.h>

#include <memory>

#include "board/BoardLayout.h"
#include "board/BoardLook.h"
#include "engine/drawing/Renderer.h"
#include "engine/system/Window.h"
#include "engine/widgets/Widgets.h"
#include "ui/Theme.h"

using namespace carrom;

namespace {

struct Scene {
  Engine engine;
  Window& window = engine.add<Window>("Carrom", 1280, 720);

  Scene() {
    // Frames neither wait for a player's pace nor leave out unchanged pixels, so each one costs
    // the whole drawing.
    window.paced = window.thrifty = false;
    engine.add<Physics>();
    engine.add<Renderer>();
    engine.add<Widgets>();

    Camera& camera = Object::create("camera").add<Camera>();
    camera.size = 45;
    camera.object().setPosition({0, 100, 0});
    camera.object().setAngles({90, 0, 0});
    carrom::addBoardTemplates();
    Object& table = Object::create("table");
    instantiate("CaromBoard", table);
    carrom::buildTable(table);
    carrom::dressBoard(table);

    Object& canvas = Canvas::create("canvas");
    for (int i = 0; i < 50; ++i) {
      // Two columns of 25 rows: an even i goes left, an odd one right, and i / 2 drops the
      // remainder. So i = 5 stands at x 660 and y 8 + 18 * 2 = 44.
      const vec2 place(i % 2 == 0 ? 8 : 660, 8 + 18 * static_cast<float>(i / 2));
      shape(canvas, "shape", at(kBottomLeft, {180, 16}, place), kPanel, 8);
      label(canvas, "label", at(kBottomLeft, {180, 16}, place), "Guest " + std::to_string(i), kSmallType);
    }
  }
};

std::unique_ptr<Scene> scene;  // one for all measures

void firstFrame(benchmark::State& state) {
  for (auto _ : state) {
    // Building the scene is timed too. A second iteration would build its scene before the first
    // one is destroyed.
    scene = std::make_unique<Scene>();
    scene->engine.frame(0);
  }
}
BENCHMARK(firstFrame)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

void frame(benchmark::State& state) {
  // The scene is missing if a filter left firstFrame out. The untimed frame below then bears what
  // only a first frame costs.
  if (!scene) scene = std::make_unique<Scene>();
  scene->engine.frame(0);
  for (auto _ : state) scene->engine.frame(1 / 60.f);
}
BENCHMARK(frame)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime()->MinTime(2);

}  // namespace

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
  // Ends the engine while main still runs; left to the static pointer, it would end only after
  // main returns.
  scene.reset();
}
