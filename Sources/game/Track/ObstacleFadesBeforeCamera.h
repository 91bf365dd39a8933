// Whoever comes back after a crash may drive through a truck, which would hide the car.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlySeen.h"

namespace Ortavia::Velodash {

/// It goes while the player's car drives through it, until it no longer stands between the camera and the
/// car.
class ObstacleFadesBeforeCamera final : public engine::Component, public engine::OnlySeen {
 public:
  engine::Bounds hides;    // what nobody sees through, in its own space
  float fadeTime = 0.12f;  // seconds

  bool IsFading() const { return fade_ > 0; }

 protected:
  void OnLateUpdate() override;

 private:
  bool HidesPlayer() const;

  float fade_ = 0;
  REFLECTED(ObstacleFadesBeforeCamera);
};

}  // namespace Ortavia::Velodash
