#include "Sources/Common/Update/UpdateLayersManager.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

struct Ticked : Object, ::IUpdatable {
  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override { time += deltaTime; }
  float time = 0;
};

Budget layer("1,000 objects on a layer, ticked", 20, "us", [](benchmark::State& state) {
  auto objects = New<Ortavia::SimpleUpdater>();
  for (int i = 0; i < 1000; ++i) objects->AddToUpdate(New<Ticked>());
  for (auto _ : state) objects->UpdateObject(0.02f);
});

}  // namespace
