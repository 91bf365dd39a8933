/*
 * Counts the spins a player catches in a race and keeps them for the wheel screen. InnerInitialize
 * subscribes to two events: a starting level sets the count to 0, a collected box adds one. The
 * screen later takes spins away through TrySpendSpin, so the count has to outlast the race and
 * ends only with the next level's start.
 */
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventConfigThursdayJackpot.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/UILiveOpsPopupThursdayJackpot.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"

namespace Ortavia::Velodash::LiveOpsEvents {

using Jackpot = LiveOpsEventThursdayJackpot;

engine::Ref<Jackpot> Jackpot::Current() {
  const auto& events = The::LiveOpsEventsService();
  return engine::As<Jackpot>(events ? events->GetEventById("thursday_jackpot") : nullptr);
}
engine::Ref<LiveOpsEventConfigThursdayJackpot> Jackpot::ThursdayJackpotConfig() const {
  return engine::As<LiveOpsEventConfigThursdayJackpot>(Config());
}

void Jackpot::InnerInitialize() {
  listens_.To<&Jackpot::OnLevelStarting>(The::LevelEvents()->LevelStarting, this);
  listens_.To<&Jackpot::OnCollected>(The::RaceEvents()->ThursdayJackpotBoxCollected, this);
}
void Jackpot::DeInitialize() {
  listens_.Clear();
  LiveOpsEventWithPopup::DeInitialize();
}

bool Jackpot::TrySpendSpin() {
  if (spinsCount_ <= 0) return false;
  --spinsCount_;
  return true;
}
// The count grows before the event goes out, because the counter widget reads SpinsCount when it
// hears of the change.
void Jackpot::OnCollected() {
  ++spinsCount_;
  The::RaceEvents()->PlayerCounterChanged.Invoke(spinsCounter);
}

const engine::TypeInfo& Jackpot::GetViewType() const {
  return engine::TypeOf<UILiveOpsPopupThursdayJackpot>();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
