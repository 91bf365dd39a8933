/*
 * Turns the weekly record into a checked window and a level gate.
 */
#include "Sources/game/LiveOpsEvents/Core/WeeklyEventConfig.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(WeeklyEventData) {
  FIELD(enabled);
  FIELD(requiredLevel);
  FIELD(activationDay);
  FIELD(rewardedUnlocksPerRace);
  FIELD(startTime);
  FIELD(duration);
}

bool WeeklyEventData::IsBlockedByRequiredLevel() const {
  // The level in play counts as one past those completed: with requiredLevel 3, one completed
  // gives 2 and blocks, two give 3 and open.
  return The::PlayedLevels()->CompletedRegularAndBossLevelsCount() + 1 < requiredLevel;
}

using Provider = WeeklyWindowActivationStateProvider;

engine::Ref<Provider> WeeklyEventData::Window(std::function<bool()> isBlocked) const {
  // Unreadable texts become 0, which is midnight for a start but makes the constructor throw for a
  // duration.
  return engine::New<Provider>(UnixTimeProvider::Instance(), activationDay,
                               Provider::HoursAndMinutes(startTime), Provider::HoursAndMinutes(duration),
                               std::move(isBlocked));
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
