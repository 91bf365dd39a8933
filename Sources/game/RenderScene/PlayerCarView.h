// The player's car in a window.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"

namespace engine {
class Camera;
}

namespace Ortavia::UI {

/// Fills the RawImage beside it, while it is switched on, with the car that the player has chosen.
class PlayerCarView : public engine::Component {
 public:
  engine::Vec3 eye{4.6f, 1.7f, 7.6f};  // metres from the car, which looks along z
  float fieldOfView = 27;              // degrees, from the left to the right

 protected:
  void OnEnable() override { Show().Forget(); }
  void OnDisable() override;

 private:
  engine::Task<> Show();
  engine::Task<> Dress(engine::Ref<engine::SceneObject> car, engine::Ref<engine::Camera> camera);
  engine::Ref<engine::SceneObject> stage_;
  REFLECTED(PlayerCarView);
};

}  // namespace Ortavia::UI
