#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "tests/benchmarks/Budget.h"
#include "tests/benchmarks/engine/physics/Yardstick.h"
#include "tests/engine/physics/Yard.h"

using namespace engine;

namespace {

Budget cars("8 cars on wheels, beside bare physics", 1, "times", [](benchmark::State& state) {
  ManualClock clock{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
  Time::SetClock(&clock);
  Application::Start({.window = false, .picture = false});
  {
    const LongRoad road;
    SceneObject::Make("Road")->Add<MeshCollider>()->SetMesh(road.vertices, road.indices);
    std::vector<Car> cars;
    for (int i = 0; i < 8; ++i) {
      const Pose pose = road.At(100 + float(i) * 8);
      cars.emplace_back(pose.position + Vec3(0, 0.06f, 0), pose.rotation);
    }
    MeasureByYardstick(state, [&] {
      clock.Advance(0.02);
      FrameLoop::RunFrame();
    });
  }
  Application::End();
  Time::SetClock(nullptr);
});

}  // namespace
