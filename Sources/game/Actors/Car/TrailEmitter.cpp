/*
 * Smooths a wheel's slip each frame, decides from it whether the wheel slides, and lays the trail
 * on the ground while it does.
 */
#include "Sources/game/Actors/Car/TrailEmitter.h"

#include "engine/host/Time.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/Trail.h"
#include "engine/scene/OnlySeen.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

// Shares of the grip.
static constexpr float sidewaysToBegin = 0.9f, sidewaysToEnd = 0.5f, forwardToSlide = 0.98f;
static constexpr float overRoad = 0.03f;       // metres
static constexpr float smoothingTime = 0.15f;  // seconds

REFLECT(TrailEmitter) {
  BASE(Component);
  FIELD(trail);
}

void TrailEmitter::OnCreate() { wheel_ = Get<WheelCollider>(); }
void TrailEmitter::OnDisable() {
  if (trail) trail->emitting = false;
}

bool TrailEmitter::Slides() const {
  // trail->emitting still holds the last frame's answer. A sideways slip of 0.7 therefore keeps a
  // mark going but doesn't begin one, which avoids broken lines near a single limit.
  return wheel_->IsGrounded() &&
         (sideways_ > (trail->emitting ? sidewaysToEnd : sidewaysToBegin) || forwards_ > forwardToSlide);
}

void TrailEmitter::OnLateUpdate() {
  // One step's slip would only leave dots.
  const std::optional<WheelHit>& now = wheel_->GroundHit();
  // With steps of 0.02 s the share is 0.13, and a sudden sideways slip of 1 passes 0.9 after 17
  // steps. The cap keeps a long step from overshooting.
  const float share = std::min(Time::Step() / smoothingTime, 1.f);
  sideways_ = Lerp(sideways_, now ? std::abs(now->sidewaysSlip) : 0, share);
  forwards_ = Lerp(forwards_, now ? std::abs(now->forwardSlip) : 0, share);
  trail->emitting = Slides();
  if (!trail->emitting || OnlySeen::Rests(*trail)) return;
  const RayHit& ground = now->ground;
  trail->transform().SetPose(ground.point + ground.normal * overRoad,
                             LookRotation(wheel_->transform().Forward(), ground.normal));
}

}  // namespace Ortavia::Velodash
