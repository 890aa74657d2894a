/*
 * Lays the board out anew for each pass, gives every body a random velocity in x and z, and times
 * a hundred steps; the fixed seed makes the speeds repeatable.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "game/BareBoard.h"

using namespace carrom;

namespace {

void secondWithTwentyMovingBodies(benchmark::State& state) {
  BareBoard board;
  std::mt19937 random(1);
  std::uniform_real_distribution<float> speed(-150, 150);
  for (auto _ : state) {
    board.layOut();
    for (Body* body : board.bodies) {
      body->setKinematic(false);
      body->velocity = {speed(random), 0, speed(random)};
    }
    for (int step = 0; step < 100; ++step) board.step();
  }
}

}  // namespace

BENCHMARK(secondWithTwentyMovingBodies)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
