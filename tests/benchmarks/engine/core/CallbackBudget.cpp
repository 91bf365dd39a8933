#include "engine/core/Callback.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

struct Counter : Object {
  long sum = 0;
  void On(int value) { sum += value; }
};

auto CallWith(int handlers) {
  return [handlers](benchmark::State& state) {
    Event<int> event;
    auto counter = New<Counter>();
    for (int i = 0; i < handlers; ++i) event.Subscribe<&Counter::On>(counter);
    for (auto _ : state) event(1);
    benchmark::DoNotOptimize(counter->sum);
  };
}

Budget none("an event without handlers", 5, "ns", CallWith(0));
Budget one("an event with one handler", 20, "ns", CallWith(1));
Budget ten("an event with ten handlers", 150, "ns", CallWith(10));

Budget memory("memory asked for by an event with one handler", 0, "times", [](benchmark::State& state) {
  Event<int> event;
  auto counter = New<Counter>();
  event.Subscribe<&Counter::On>(counter);
  const size_t before = Allocations();
  for (auto _ : state) event(1);
  Budget::Measured(state, double(Allocations() - before));
});

Budget copy("a copied reference", 12, "ns", [](benchmark::State& state) {
  auto counter = New<Counter>();
  for (auto _ : state) {
    Ref<Counter> another = counter;
    benchmark::DoNotOptimize(another);
  }
});

}  // namespace
