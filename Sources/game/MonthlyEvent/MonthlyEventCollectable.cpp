/*
 * Handles a token that is picked up on the road. When the player's car takes it, the reason for
 * analytics is read from the season, then the season is credited, the event manager told and the
 * sound played.
 */
#include "Sources/game/MonthlyEvent/MonthlyEventCollectable.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/Services/EventManager.h"
#include "engine/core/Map.h"
#include "engine/json/Value.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventCollectable) {
  BASE(CollectableOnTrackBase);
  FIELD(analyticsName);
  FIELD(collectSound);
}

void MonthlyEventCollectable::OnCollected(const Ref<engine::SceneObject>& collectingCar) {
  if (!collectingCar->Get<PlayerCarActor>()) return;
  const Ref<IMonthlyEventService>& months = The::MonthlyEventService();
  engine::Map<std::string, engine::json::Value> details;
  // Without a current DefaultMonthlyEvent the details stay empty, but the pick-up is still
  // reported.
  if (const auto season = months ? engine::As<DefaultMonthlyEvent>(months->CurrentEvent()) : nullptr) {
    details["reason"] = season->IsDoubleTokensActive() ? "RaceBooster" : "Race";
  }
  // Comes before the report, so that listeners hear of it after the season does.
  if (months) months->MonthlyEventTokenAcquired(*this);
  The::EventManager()->InvokeCollectableCollected(this, details);
  collectSound.Play(collectingCar);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
