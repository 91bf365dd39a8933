/*
 * Doubles currency by taking over its collection and telling each piece twice that it was
 * collected. The plain booster lasts until someone calls Remove; the one with a duration runs a
 * timer that calls Remove itself.
 */
#include "Sources/game/Boosters/CurrencyX2BoosterImplementation.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

CurrencyX2BoosterImplementation::CurrencyX2BoosterImplementation(Ref<CarActor> car,
                                                                 AssetRef<SceneObject> effect)
    : CollectorBooster(std::move(car), std::move(effect), EBoosterType::CollectableCurrencyX2, 1) {}

bool CurrencyX2BoosterImplementation::TryCollect(const Ref<ICollectablePhysical>& collectable,
                                                 const Action<>& onCollected, float delay) {
  if (collectable->CollectableCategory() != ECollectableCategory::Currency) return false;
  // Runs on by itself: the caller gets true at once, before the delay has passed.
  CollectTwice(collectable, onCollected, delay).Forget();
  return true;
}

Task<> CurrencyX2BoosterImplementation::CollectTwice(Ref<ICollectablePhysical> collectable,
                                                     Action<> onCollected, float delay) {
  co_await engine::Delay(delay);
  // The piece may be gone after the wait; then onCollected isn't called either.
  if (!collectable) co_return;
  // Checked again in each round, since the first OnCollected may destroy the piece or the car may
  // have gone.
  for (int i = 0; i < 2 && collectable && _carActor; ++i) collectable->OnCollected(&_carActor->sceneObject());
  // Once per piece, not once per count.
  onCollected();
}

CurrencyX2BoosterImplementationWithDuration::CurrencyX2BoosterImplementationWithDuration(Ref<CarActor> car,
                                                                                         float seconds)
    : CurrencyX2BoosterImplementation(std::move(car)),
      _boosterTimer(New<BaseTimer>()),
      _boosterTimeDurationSeconds(seconds) {}

void CurrencyX2BoosterImplementationWithDuration::ActivateBooster(int numberOfCharges) {
  CurrencyX2BoosterImplementation::ActivateBooster(numberOfCharges);
  StartTimer(_boosterTimeDurationSeconds);
}

void CurrencyX2BoosterImplementationWithDuration::StartTimer(float seconds) {
  _boosterTimer->Start(seconds, Bind<&CurrencyX2BoosterImplementationWithDuration::Remove>(this));
  AddToUpdate(EUpdateLayer::Gameplay, _boosterTimer);
}

void CurrencyX2BoosterImplementationWithDuration::ExtendByTime(float seconds) {
  // Without the check a finished booster would get a running timer again. The time left is read
  // before the timer restarts: 2 left and 5 more give 7.
  if (IsBoosterActivated()) StartTimer(_boosterTimer->TimeLeft() + seconds);
}

void CurrencyX2BoosterImplementationWithDuration::Remove() {
  CurrencyX2BoosterImplementation::Remove();
  // Needed when a respawn ends the booster early, or the old timer would still run out and call
  // Remove again.
  _boosterTimer->Stop();
}

}  // namespace Ortavia::Velodash
