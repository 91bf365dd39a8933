// A car in a window.
#pragma once

#include "Sources/game/RenderScene/CarLook.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace Ortavia::UI {

/// Fills the RawImage beside it, while it is switched on, with the car that the player drives, or any other.
class CarView : public engine::Component {
 public:
  engine::Vec3 eye{4.6f, 1.7f, 7.6f};  // metres from the car, which looks along z
  float fieldOfView = 27;              // degrees, from the left to the right

  /// The old car is seen until this one is there. Of several wishes the latest counts.
  void Show(Velodash::CarLook look);

 protected:
  void OnEnable() override { Open().Forget(); }
  void OnDisable() override;

 private:
  engine::Task<> Open();
  engine::Task<> Dress();
  Velodash::CarLook look_;  // without a tier: the player's
  int wishes_ = 0;
  engine::Ref<engine::SceneObject> stage_;
  REFLECTED(CarView);
};

}  // namespace Ortavia::UI
