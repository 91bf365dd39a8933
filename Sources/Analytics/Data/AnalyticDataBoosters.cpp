/*
 * Counts boosters per level from the game's events, spawned and collected apart. Both tallies
 * return to zero on LevelCleared, so a report has to read them before that.
 */
#include "Sources/Analytics/Data/AnalyticDataBoosters.h"

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"

namespace The = Ortavia::Velodash::The;

namespace Ortavia::Analytics::Velodash {

AnalyticDataBoosters::AnalyticDataBoosters() {
  listens_.To<&AnalyticDataBoosters::OnSpawned>(The::RaceEvents()->PlayerBoosterSpawned, this);
  listens_.To<&AnalyticDataBoosters::OnCollected>(The::RaceEvents()->PlayerBoosterCollected, this);
  listens_.To<&AnalyticDataBoosters::OnLevelCleared>(The::LevelEvents()->LevelCleared, this);
}

// Each comparison adds 1 or 0, so one call raises at most one count, and a type not named here
// changes nothing.
void AnalyticDataBoosters::Count(Amounts& amounts, EBoosterType type) {
  amounts.Magnet += type == EBoosterType::CollectableMagnet;
  amounts.X2Currency += type == EBoosterType::CollectableCurrencyX2;
  amounts.Nitro += type == EBoosterType::CollectableNitro;
  amounts.Shield += type == EBoosterType::CollectableShield;
}

}  // namespace Ortavia::Analytics::Velodash
