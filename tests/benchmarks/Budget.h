// What something may cost. `./check bench` prints each budget with what was measured.
#pragma once

#include <benchmark/benchmark.h>

#include <functional>
#include <string>

namespace engine {

///   static Budget call("an event with one handler", 20, "ns", [](benchmark::State& state) {
///     Event<int> event;
///     for (auto _ : state) event(1);
///   });
///
/// The unit says what counts, and the best of five turns does:
///   "ns", "us", "ms", "s"  the time of one round
///   "MB/s"                 what state.SetBytesProcessed() was told; the bound is the least
///   any other              what Budget::Measured was told, such as allocations, or a share of a yardstick
class Budget {
 public:
  Budget(std::string name, double bound, std::string unit, std::function<void(benchmark::State&)> measure);

  static void Measured(benchmark::State& state, double value);
};

/// Measured once, in a process of its own: nothing was there before, and the game starts only once.
class PlayedBudget {
 public:
  /// `play` gives what it measured, in the unit: "MB" of memory, or "ms a picture".
  PlayedBudget(std::string name, double bound, std::string unit, double (*play)());
};

/// How often this thread has asked for memory so far. Others may work meanwhile.
size_t Allocations();

}  // namespace engine
