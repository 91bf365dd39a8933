/*
 * Draws collectables towards a car and leaves the pick-up to the car itself. The timed variant
 * hands its own Remove to a timer, so running out and being removed from outside take the same
 * path. Activation and extension both go through StartTimer, which begins the full duration anew.
 */
#include "Sources/game/Boosters/MagnetBoosterImplementation.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Collectables/Core/CollectorDefault.h"

using namespace engine;

namespace Ortavia::Velodash {

// The pull delay grows with the radius: a multiplier of 2 gives 0.1.
MagnetBoosterImplementation::MagnetBoosterImplementation(Ref<CarActor> car, AssetRef<SceneObject> effect,
                                                         EBoosterType type, float radiusMultiplier)
    : CollectorBooster(std::move(car), std::move(effect), type, radiusMultiplier),
      delay_(radiusMultiplier * 0.05f) {}

bool MagnetBoosterImplementation::TryCollect(const Ref<ICollectablePhysical>& collectable, const Action<>&,
                                             float) {
  CollectorDefault::PullIn(*collectable, *_carActor, delay_);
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

// The argument is ignored and the time is reset, not added to: with 10 seconds in full and 4 left,
// it goes back to 10, not 14.
void MagnetBoosterImplementationWithDuration::ExtendByTime(float) {
  if (IsBoosterActivated()) StartTimer();
}

void MagnetBoosterImplementationWithDuration::Remove() {
  MagnetBoosterImplementation::Remove();
  // Needed when the removal comes before the time is up.
  _boosterTimer->Stop();
}

}  // namespace Ortavia::Velodash
