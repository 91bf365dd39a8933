/*
 * Measures eight cars with wheels on a long road, once for speed beside bare physics and once for
 * memory. One helper builds the scene and hands a step function to the measuring code, which
 * decides how many steps to run.
 */
#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "tests/benchmarks/Budget.h"
#include "tests/benchmarks/engine/physics/Yardstick.h"
#include "tests/engine/physics/Yard.h"

using namespace yard;

namespace {

/// Cars in a row on the long road, `apart` metres from each other. `measure` gets what runs a frame of one
/// step.
double WithEightCars(float apart, double (*measure)(const std::function<void()>& step)) {
  ManualClock clock{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
  Time::SetClock(&clock);
  Application::Start({.window = false, .picture = false});
  double measured = 0;
  {
    const LongRoad road;
    SceneObject::Make("Road")->Add<MeshCollider>()->SetMesh(road.vertices, road.indices);
    std::vector<Car> cars;
    for (int i = 0; i < 8; ++i) {
      // With 8 m between them the cars start at 60 to 116 m, all on the first straight, which is
      // 150 m long.
      const Pose pose = road.At(60 + float(i) * apart);
      cars.emplace_back(pose.position + Vec3(0, 0.06f, 0), pose.rotation);
    }
    measured = measure([&] {
      clock.Advance(0.02);
      FrameLoop::RunFrame();
    });
  }
  Application::End();
  Time::SetClock(nullptr);
  return measured;
}

const Benchmark cars([] {
  CheckBudget("8 cars on wheels, beside bare physics", 0.8, "times",
              WithEightCars(8, [](const auto& step) { return ByYardstick(step); }));
  CheckBudget("memory asked for by 1,000 steps of 8 cars that touch", 0, "times",
              WithEightCars(4.2f, [](const std::function<void()>& step) {
                // 200 steps, or 4 s, pass first, so memory that is asked for once while the cars
                // settle isn't counted.
                for (int i = 0; i < 200; ++i) step();
                const size_t before = Allocations();
                for (int i = 0; i < 1000; ++i) step();
                return double(Allocations() - before);
              }));
});

}  // namespace
