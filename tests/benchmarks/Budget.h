// What something may cost. `./check bench` prints each budget with what was measured, and fails if one is
// out.
#pragma once

#include <algorithm>
#include <chrono>
#include <cmath>
#include <source_location>
#include <string>

namespace engine {

/// Sets something up once and checks any number of budgets:
///   const Benchmark popups([] {
///     Popup popup;
///     CheckBudget("a popup with a car", 3, "ms", TimeOf([&] { popup.Draw(); }));
///   });
///
/// Benchmarks run one after the other, each in a process of its own: nothing was there before.
class Benchmark {
 public:
  explicit Benchmark(void (*measure)(), std::source_location at = std::source_location::current());
};

/// The bound is about twice what a quiet machine takes, or what the game must keep to where that is less.
/// "ns", "us", "ms" and "s" are times and are measured in seconds; anything else is measured in its unit.
void CheckBudget(const std::string& name, double bound, const std::string& unit, double measured);

/// The least that `measure` gives: what else the machine does only adds.
template <class Measure>
double BestOf(int turns, Measure measure) {
  double best = INFINITY;
  while (turns-- > 0) best = std::min(best, double(measure()));
  return best;
}

/// Seconds that `work` takes, this once.
template <class Work>
double SecondsOf(Work work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// Seconds a round, in the best of five turns that take 0.05 s or more.
template <class Round>
double TimeOf(Round round) {
  long rounds = 1;
  auto turn = [&] {
    return SecondsOf([&] {
      for (long i = 0; i < rounds; ++i) round();
    });
  };
  for (double seconds = turn(); seconds < 0.05; seconds = turn())
    rounds = long(double(rounds) * std::clamp(0.06 / seconds, 2., 10.));
  return BestOf(5, turn) / double(rounds);
}

/// So that the compiler doesn't leave out what makes `value`.
template <class T>
void Use(const T& value) {
  asm volatile("" : : "r"(&value) : "memory");
}

/// How often this thread has asked for memory so far. Others may work meanwhile.
size_t Allocations();

}  // namespace engine
