#include "engine/reflection/MemberPath.h"

#include "engine/core/Maths.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

/// What an animation does to each of its values in each frame.
Budget write("a value written by its member path", 50, "ns", [](benchmark::State& state) {
  Pose pose;
  MemberPath path("position.y");
  float y = 0;
  for (auto _ : state) path.Set(PlaceOf(pose), ++y);
  benchmark::DoNotOptimize(pose);
});

}  // namespace
