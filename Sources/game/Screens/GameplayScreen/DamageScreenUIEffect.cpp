/*
 * Flashes an overlay when the player's car has a lethal collision. The collision event only resets
 * the timer and switches the overlay on; UpdateObject then blends the colours until the time is
 * up. The component stays in its update layer while enabled, and isPlaying_ tells whether there is
 * anything to do.
 */
#include "Sources/game/Screens/GameplayScreen/DamageScreenUIEffect.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

REFLECT(DamageScreenUIEffect) {
  BASE(Component);
  FIELD(damageScreenOverlay);
  FIELD(startColor);
  FIELD(endColor);
  FIELD(animationCurve);
  FIELD(animationTime);
  FIELD(minAnimationTimeBeforeRestart);
}

using Effect = DamageScreenUIEffect;

void Effect::OnEnable() {
  listens_.To<&Effect::OnCarCollidedWithObstacle>(The::RaceEvents()->CarCollidedWithObstacle, this);
  JoinLayer(EUpdateLayer::Animations);  // now, as a physics step may ask for no memory
}
void Effect::OnDisable() {
  listens_.Clear();
  LeaveLayer();
  Stop();
}

void Effect::OnCarCollidedWithObstacle(const engine::Ref<CarActor>& car, bool isLethal) {
  if (!isLethal || car != The::PlayerCar()) return;
  // With the default 0.3 s, a crash 0.2 s into the flash is ignored, and one at 0.4 s starts it
  // over.
  if (isPlaying_ && animationTimer < minAnimationTimeBeforeRestart) return;
  animationTimer = 0;
  damageScreenOverlay->color = startColor;
  damageScreenOverlay->sceneObject().SetActive(true);
  isPlaying_ = true;
}

void Effect::UpdateObject(float deltaTime) {
  if (!isPlaying_) return;
  animationTimer += deltaTime;
  // The clamp keeps the blend between the two colours even if the curve overshoots.
  float way = std::clamp(animationCurve.At(animationTimer / animationTime), 0.f, 1.f);
  damageScreenOverlay->color = engine::Lerp(startColor, endColor, way);
  if (animationTimer >= animationTime) Stop();
}
void Effect::Stop() {
  damageScreenOverlay->sceneObject().SetActive(false);
  isPlaying_ = false;
}

}  // namespace Ortavia::Velodash
