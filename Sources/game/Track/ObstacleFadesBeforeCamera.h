// Whoever comes back after a crash may drive through a truck, which would hide the car.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/OnlySeen.h"

namespace engine {
class BoxCollider;
}

namespace Ortavia::Velodash {

/// It goes while its box stands between the camera and the player's car.
class ObstacleFadesBeforeCamera final : public engine::Component, public engine::OnlySeen {
 public:
  float fadeTime = 0.12f;  // seconds

  bool IsFading() const { return fade_ > 0; }

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  bool HidesPlayer() const;

  engine::Ref<engine::BoxCollider> box_;
  float fade_ = 0;
  REFLECTED(ObstacleFadesBeforeCamera);
};

}  // namespace Ortavia::Velodash
