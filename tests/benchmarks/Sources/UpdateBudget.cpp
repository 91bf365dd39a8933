/*
 * Times one tick of an update layer with a thousand objects, without starting an application: the
 * updater is called directly. 7 us for all leave 7 ns for each object.
 */
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

struct Ticked : Object, ::IUpdatable {
  // Keeps the objects from offering themselves for removal.
  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override { time += deltaTime; }
  float time = 0;
};

const Benchmark layer([] {
  auto objects = New<Ortavia::SimpleUpdater>();
  for (int i = 0; i < 1000; ++i) objects->AddToUpdate(New<Ticked>());
  CheckBudget("1,000 objects on a layer, ticked", 7, "us", TimeOf([&] { objects->UpdateObject(0.02f); }));
});

}  // namespace
