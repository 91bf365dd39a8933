/*
 * Pulls a thing into a car and destroys it afterwards.
 */
#include "Sources/game/Collectables/Core/CollectorDefault.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "engine/animation/Tween.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

void CollectorDefault::PullIn(ICollectablePhysical& collectable, const CarActor& car, float seconds) {
  constexpr float secondsUntilDestroyed = 5;
  Transform& place = collectable.GetTransform();
  // Made a child of the car first, so that the target stays at the car's middle while it drives.
  place.SetParent(&car.transform());
  Tween::Move(place, Vec3(0), seconds)
      ->SetEase(Ease::InQuad)
      ->OnComplete({&place, [object = Ref<SceneObject>(&place.sceneObject())] {
                      // A coin rings on its own object, so the object has to outlast the flight.
                      Destroy(object, secondsUntilDestroyed);
                    }});
}

}  // namespace Ortavia::Velodash
