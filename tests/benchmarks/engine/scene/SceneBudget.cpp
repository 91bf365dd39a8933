/*
 * Checks what the scene costs by itself: frames with many idle or updating components, positions
 * in a hierarchy, and the copying of a tree. Each benchmark starts an application without window
 * or picture through Running, which ends it when the benchmark leaves.
 */
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/scene/Scene.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

// Has no OnUpdate, so a frame has nothing to call here.
class Idle : public Component {
  int unused_ = 0;
  REFLECTED(Idle);
};
REFLECT(Idle) { BASE(Component), FIELD(unused_); }

class Busy : public Component {
  void OnUpdate() override { ++updates_; }
  int updates_ = 0;
  REFLECTED(Busy);
};
REFLECT(Busy) { BASE(Component), FIELD(updates_); }

struct Running {
  Running() { Application::Start({.window = false, .picture = false}); }
  ~Running() { Application::End(); }
};

const Benchmark idle([] {
  Running running;
  for (int i = 0; i < 5000; ++i) SceneObject::Make("Idle")->Add<Idle>();
  // 0.7 us for 5,000 objects are 0.14 ns each: only a frame that doesn't visit idle objects can
  // keep this.
  CheckBudget("a frame with 5,000 idle objects", 0.7, "us", TimeOf(&FrameLoop::RunFrame));
});

const Benchmark busy([] {
  Running running;
  for (int i = 0; i < 5000; ++i) SceneObject::Make("Busy")->Add<Busy>();
  CheckBudget("a frame with 5,000 objects that update", 30, "us", TimeOf(&FrameLoop::RunFrame));
});

const Benchmark moving([] {
  Running running;
  std::vector<Transform*> cars;
  for (int i = 0; i < 1000; ++i) {
    cars.push_back(&SceneObject::Make("Car")->transform());
    for (int wheel = 0; wheel < 4; ++wheel) SceneObject::Make("Wheel", cars.back());
  }
  CheckBudget("1,000 cars with 4 wheels move and tell where they are", 250, "us", TimeOf([&] {
                for (Transform* car : cars) {
                  car->SetLocalPosition(car->LocalPosition() + forward);
                  // Asked for right after the car has moved, so a wheel's place must follow from
                  // the car's new one and can't be an earlier answer.
                  for (int wheel = 0; wheel < 4; ++wheel) Use(car->Child(wheel).Position());
                }
              }));
});

const Benchmark copying([] {
  Running running;
  auto root = SceneObject::Make("Window");
  // 99 rows and their root make the hundred.
  for (int i = 1; i < 100; ++i) SceneObject::Make("Row", &root->transform())->Add<Idle>();
  CheckBudget("an instance of a tree of 100 objects", 200, "us", TimeOf([&] {
                // The copy is destroyed and a frame run within the measured time, so copies don't
                // pile up and their removal is part of the budget.
                DestroyNow(Instantiate(root));
                FrameLoop::RunFrame();
              }));
});

}  // namespace
