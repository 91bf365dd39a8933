/*
 * Decides from the settings and the number of completed levels whether the ladders are open, and
 * finds the league for a place and a score. The queries read the shared data record on every call,
 * so they follow an import at once. An import builds and checks a separate record first and puts
 * it in place as its last step.
 */
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"

#include <set>

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/RewardItems/ConfigFaults.h"

namespace Ortavia::Velodash {

REFLECT(LeagueParameters) {
  FIELD(League);
  FIELD(Name);
  FIELD(MinPlace);
  FIELD(MaxPlace);
  FIELD(MinScore);
  FIELD(rewards).With(JsonListConverter());
}
REFLECT(LeaderboardsData) {
  FIELD(FeatureEnabled);
  FIELD(MinLevelToEnable);
  FIELD(TooltipShowThresholdMinutes);
  FIELD(LevelCompleteUniqueNameChance);
  FIELD(LadderCacheValiditySeconds);
  FIELD(Leagues).With(JsonListConverter());
}
REFLECT(LeaderboardsParameters) {
  BASE(Asset);
  FIELD(data);
}

void LeagueParameters::RefuseFaults() const { std::ranges::for_each(rewards, RefuseFaulty); }

// With MinLevelToEnable at 10, the tenth completed level opens the ladders: 10 >= 10.
bool LeaderboardsParameters::IsFeatureEnabled() const {
  return data.FeatureEnabled && The::PlayedLevels()->CompletedLevelsCount() >= data.MinLevelToEnable;
}
// Asks the same with one level less. Right after the tenth level of ten, 9 >= 10 fails here while
// IsFeatureEnabled holds, which marks the level that opened the ladders.
bool LeaderboardsParameters::WasFeatureActiveOnPreviousLevel() const {
  return data.FeatureEnabled && The::PlayedLevels()->CompletedLevelsCount() - 1 >= data.MinLevelToEnable;
}
// The leagues may stand in any order; without leagues the answer is 0.
int LeaderboardsParameters::MaxLeaguePlace() const {
  int max = 0;
  for (const LeagueParameters& league : data.Leagues) max = std::max(max, league.MaxPlace);
  return max;
}

// The pointer leads into data, so it must not be kept across an import, which replaces the list.
const LeagueParameters* LeaderboardsParameters::TryGetLeagueParameters(ELeaderboardLeague league) const {
  auto found = std::ranges::find(data.Leagues.data, league, &LeagueParameters::League);
  return found == data.Leagues.data.end() ? nullptr : &*found;
}
// The first league in list order that fits wins. If A takes places 1 to 3 from 100 points and B
// places 1 to 10 from 1 point, place 2 with 50 points fails A's score and gets B. A place past the
// last league, or too low a score, gives null without an error.
const LeagueParameters* LeaderboardsParameters::TryGetLeagueParameters(int place, int score) const {
  if (place < 1) {
    engine::LogError(engine::Format("Place {0} is out of bounds", place));
    return nullptr;
  }
  for (const LeagueParameters& league : data.Leagues) {
    if (league.MinPlace <= place && place <= league.MaxPlace && score >= league.MinScore) return &league;
  }
  return nullptr;
}

void LeaderboardsParameters::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                            EJsonType jsonType) {
  auto imported = ImportedRecord<LeaderboardsData>(json, settings, jsonType);
  std::string fault = imported.Leagues.data.empty() ? "Leagues list is null" : "";
  // A set refuses a second insert of the same league, and that is how a duplicate shows.
  std::set<ELeaderboardLeague> leagues;
  for (const LeagueParameters& league : imported.Leagues) {
    if (!leagues.insert(league.League).second) fault = "Duplicate league: " + engine::NameOf(league.League);
  }
  if (!fault.empty()) {
    // Thrown before data is touched, so the old settings stay whole. With the feature off only the
    // leagues are kept, and the other new values still come in.
    if (imported.FeatureEnabled) throw engine::json::Error(fault);
    imported.Leagues = data.Leagues;
  }
  data = std::move(imported);
}

engine::Ref<LeaderboardsParameters> The::LeaderboardsParameters() {
  return ParametersOf<Velodash::LeaderboardsParameters>();
}

}  // namespace Ortavia::Velodash
