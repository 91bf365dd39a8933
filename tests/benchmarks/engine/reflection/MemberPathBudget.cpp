#include "engine/reflection/MemberPath.h"

#include "engine/core/Maths.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

/// What an animation does to each of its values in each frame.
const Benchmark write([] {
  Pose pose;
  MemberPath path("position.y");
  float y = 0;
  CheckBudget("a value written by its member path", 20, "ns", TimeOf([&] { path.Set(PlaceOf(pose), ++y); }));
  Use(pose);
});

}  // namespace
