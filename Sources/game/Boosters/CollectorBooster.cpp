/*
 * Registers the booster with its car's trigger for collectables while it is active, and shows its
 * effect on the car if it has one. Events go out for the player's car only.
 */
#include "Sources/game/Boosters/CollectorBooster.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/assets/Assets.h"

using namespace engine;

namespace Ortavia::Velodash {

// The fields are set in the order of their declaration: the trigger is read from _carActor because
// car has been moved from, and the radius needs the trigger.
CollectorBooster::CollectorBooster(Ref<CarActor> car, AssetRef<SceneObject> effect, EBoosterType type,
                                   float radiusMultiplier)
    : _carActor(std::move(car)),
      _carTriggerForCollectables(_carActor->CarTriggerForCollectables()),
      _vfxPrefab(std::move(effect)),
      type_(type),
      radius_(_carTriggerForCollectables->RadiusOriginal() * radiusMultiplier) {}

void CollectorBooster::ActivateBooster(int) {
  // Keeps the collector from being registered twice.
  if (isActivated_) return;
  isActivated_ = true;
  _carTriggerForCollectables->AddObjectCollector(this);
  if (_vfxPrefab) vfx_ = Assets::Instantiate(_vfxPrefab, &_carActor->transform());
  if (As<PlayerCarActor>(_carActor)) The::RaceEvents()->PlayerBoosterActivated.Invoke(type_);
}

void CollectorBooster::Remove() {
  // Cleared before the event, so listeners already see the booster as ended.
  isActivated_ = false;
  if (_carTriggerForCollectables) _carTriggerForCollectables->RemoveObjectCollector(this);
  vfx_.Release();  // also when it hasn't come yet
  if (As<PlayerCarActor>(_carActor)) The::RaceEvents()->PlayerBoosterEffectEnded.Invoke(type_);
}

}  // namespace Ortavia::Velodash
