/*
 * Checks what it costs to send an event to none, one or ten handlers, whether sending asks for
 * memory, and what copying a reference takes.
 */
#include "engine/core/Callback.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

struct Counter : Object {
  long sum = 0;
  void On(int value) { sum += value; }
};

double CallWith(int handlers) {
  Event<int> event;
  auto counter = New<Counter>();
  // The same method of the same counter is subscribed again and again; each subscription has to
  // count as a handler of its own.
  for (int i = 0; i < handlers; ++i) event.Subscribe<&Counter::On>(counter);
  const double seconds = TimeOf([&] { event(1); });
  // Uses the sum, so that the calls can't be dropped as work without a result.
  Use(counter->sum);
  return seconds;
}

const Benchmark events([] {
  CheckBudget("an event without handlers", 5, "ns", CallWith(0));
  CheckBudget("an event with one handler", 20, "ns", CallWith(1));
  CheckBudget("an event with ten handlers", 240, "ns", CallWith(10));

  Event<int> event;
  auto counter = New<Counter>();
  event.Subscribe<&Counter::On>(counter);
  // Read after the subscription, whose own memory is not what this budget is about.
  const size_t before = Allocations();
  for (int i = 0; i < 1000; ++i) event(1);
  const size_t asked = Allocations() - before;
  CheckBudget("memory asked for by 1,000 events with one handler", 0, "times", double(asked));

  CheckBudget("a copied reference", 22, "ns", TimeOf([&] {
                Ref<Counter> another = counter;
                Use(another);
              }));
});

}  // namespace
