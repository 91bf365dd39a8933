#include "Sources/game/Actors/Car/TrailEmitter.h"

#include "engine/physics/WheelCollider.h"
#include "engine/render/Trail.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

// Shares of the grip.
static constexpr float sidewaysToBegin = 0.9f, sidewaysToEnd = 0.5f, forwardToSlide = 0.98f;
static constexpr float overRoad = 0.03f;  // metres

REFLECT(TrailEmitter) {
  BASE(Component);
  FIELD(trail);
}

void TrailEmitter::OnCreate() { wheel_ = Get<WheelCollider>(); }
void TrailEmitter::OnDisable() {
  if (trail) trail->emitting = false;
}

bool TrailEmitter::Slides() const {
  const auto& hit = wheel_->GroundHit();
  if (!hit) return false;
  return std::abs(hit->sidewaysSlip) > (trail->emitting ? sidewaysToEnd : sidewaysToBegin) ||
         std::abs(hit->forwardSlip) > forwardToSlide;
}

void TrailEmitter::OnLateUpdate() {
  trail->emitting = Slides();
  if (!trail->emitting) return;
  const RayHit& ground = wheel_->GroundHit()->ground;
  trail->transform().SetPose(ground.point + ground.normal * overRoad,
                             LookRotation(wheel_->transform().Forward(), ground.normal));
}

}  // namespace Ortavia::Velodash
