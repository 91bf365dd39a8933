// A car that gets between the camera and the player's would fill the picture.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlySeen.h"

namespace engine {
class Camera;
}

namespace Ortavia::Velodash {

/// It goes as a whole, and quickly: a car that drives along half faded looks like a ghost.
class CarFadesBeforeCamera final : public engine::Component, public engine::OnlySeen {
 public:
  float nearest = 5.4f;         // metres before the camera: one that is nearer hides the player's
  float aside = 2.3f;           // metres from the middle of the picture: one that is farther hides nothing,
  float nearestAside = 4.3f;    // and may come closer
  float fadeTime = 0.12f;       // seconds
  float comesBackAfter = 0.4f;  // metres beyond these, or it would flicker

  bool IsFading() const { return fade_ > 0; }

 protected:
  void OnLateUpdate() override;

 private:
  static constexpr float length = 4;  // of a car
  // One that the player drives through after a crash.
  static constexpr float within = 0.6f, withinAside = 1.2f;
  /// Also who finishes: he is seen from before, and who was there earlier stands on the way.
  bool HidesPlayer(const engine::Camera& camera, engine::Vec3 place, float margin) const;

  bool isBeforeCamera_ = false;
  float fade_ = 0;
  REFLECTED(CarFadesBeforeCamera);
};

}  // namespace Ortavia::Velodash
