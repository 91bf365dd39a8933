#include "Sources/game/Boosters/MagnetBoosterImplementation.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "engine/animation/Tween.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

MagnetBoosterImplementation::MagnetBoosterImplementation(Ref<CarActor> car, AssetRef<SceneObject> effect,
                                                         EBoosterType type, float radiusMultiplier)
    : CollectorBooster(std::move(car), std::move(effect), type, radiusMultiplier),
      delay_(radiusMultiplier * 0.05f) {}

bool MagnetBoosterImplementation::TryCollect(const Ref<ICollectablePhysical>& collectable, const Action<>&,
                                             float) {
  constexpr float secondsUntilDestroyed = 5;
  Transform& place = collectable->GetTransform();
  place.SetParent(&_carActor->transform());
  Tween::Move(place, Vec3(0), delay_)
      ->SetEase(Ease::InQuad)
      ->OnComplete({&place, [object = Ref<SceneObject>(&place.sceneObject())] {
                      Destroy(object, secondsUntilDestroyed);
                    }});
  return false;  // the car itself collects it when it has arrived
}

MagnetBoosterImplementationWithDuration::MagnetBoosterImplementationWithDuration(
    Ref<CarActor> car, AssetRef<SceneObject> effect, EBoosterType type, float radiusMultiplier, float seconds)
    : MagnetBoosterImplementation(std::move(car), std::move(effect), type, radiusMultiplier),
      _boosterTimer(New<BaseTimer>()),
      _boosterTimeDurationSeconds(seconds) {}

void MagnetBoosterImplementationWithDuration::ActivateBooster(int numberOfCharges) {
  MagnetBoosterImplementation::ActivateBooster(numberOfCharges);
  StartTimer();
}

void MagnetBoosterImplementationWithDuration::StartTimer() {
  _boosterTimer->Start(_boosterTimeDurationSeconds,
                       Bind<&MagnetBoosterImplementationWithDuration::Remove>(this));
  AddToUpdate(EUpdateLayer::Gameplay, _boosterTimer);
}

void MagnetBoosterImplementationWithDuration::ExtendByTime(float) {
  if (IsBoosterActivated()) StartTimer();
}

void MagnetBoosterImplementationWithDuration::Remove() {
  MagnetBoosterImplementation::Remove();
  _boosterTimer->Stop();
}

}  // namespace Ortavia::Velodash
