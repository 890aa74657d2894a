// How much faster a break shot is simulated, from the stroke to rest, than it plays.
#include <benchmark/benchmark.h>

#include "engine/scene/Time.h"
#include "game/Table.h"

using namespace carrom;

static void breakShot(benchmark::State& state) {
  double played = 0;
  for (auto _ : state) {
    state.PauseTiming();
    Table table(GameManager::PRACTICE_MODE);
    const double start = timeNow();
    state.ResumeTiming();
    table.shoot(0, 0, 1);
    played += timeNow() - start;
  }
  state.counters["times as fast"] = benchmark::Counter(played, benchmark::Counter::kIsRate);
}
BENCHMARK(breakShot)->Unit(benchmark::kMillisecond)->MinTime(2);

BENCHMARK_MAIN();
