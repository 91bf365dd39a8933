/*
 * Answers what a place in a race scores and whether that score counts for anything now. It keeps
 * no state: each call asks the live event, the leaderboards service or the configuration again, so
 * answers can change between two calls.
 */
#include "Sources/game/Screens/LevelCompleteScreen/RaceScoreDataProvider.h"

#include <algorithm>

#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventConfigRecordOfTheDay.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"

using engine::Ref;

namespace Ortavia::Velodash {

using LiveOpsEvents::LiveOpsEventConfigRecordOfTheDay;

int ValueOfPlace(const std::vector<int>& byPlace, int place) {
  // For a table of 30, 20, 10, place 2 gives 20, place 5 gives 10 and place 0 gives 30. The empty
  // table has to be caught first, as std::clamp needs an upper bound that isn't below the lower
  // one.
  return byPlace.empty() ? 0 : byPlace[size_t(std::clamp(place, 1, int(byPlace.size())) - 1)];
}

bool RaceScoreDataProvider::IsRecordOfTheDayActive() {
  return bool(ActiveLiveOpsEvent(LiveOpsEventConfigRecordOfTheDay::ID));
}

bool RaceScoreDataProvider::IsLeaderboardActive() {
  const auto ladder = ILeaderboardsService::Current();
  return ladder && ladder->IsFeatureActive();
}

bool RaceScoreDataProvider::IsTemporaryUnavailable() {
  // The order matters: IsLeaderboardActive has made sure that there is a service before it is
  // dereferenced.
  return IsLeaderboardActive() && !ILeaderboardsService::Current()->Online();
}

int RaceScoreDataProvider::GetScoreForRacePlace(int place) {
  Ref<LiveOpsEventConfigRecordOfTheDay> config = ParametersOf<LiveOpsEventConfigRecordOfTheDay>();
  // Depends only on the configuration, not on whether the event is active.
  return config ? ValueOfPlace(config->data.raceScoreByPlace.data, place) : 0;
}

}  // namespace Ortavia::Velodash
