/*
 * Fetches the configs of the optional features, turns their switches off in place and returns
 * them, so that the caller can hold them. A helper replaces the whole data of a config, while the
 * boosters lose only their switch and each special offer keeps its type. It must run before the
 * game reads these values, because the game finds these same objects.
 */
#include "tests/scenarios/crowd/SwitchedOff.h"

#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/LiveOpsEvents/CarBonus/LiveOpsEventCarBonus.h"
#include "Sources/game/LiveOpsEvents/CaseChase/LiveOpsEventCaseChase.h"
#include "Sources/game/LiveOpsEvents/LuckyLap/LiveOpsEventLuckyLap.h"
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventConfigRecordOfTheDay.h"
#include "Sources/game/Parameters/BattlePassParameters.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/SpecialOffers/SpecialOffersConfig.h"
#include "engine/assets/Assets.h"

using namespace engine;

namespace Ortavia::Velodash {

/// With these values in place of its own.
template <class Config>
static Ref<Config> With(decltype(Config::data) data, std::string_view folder = "Parameters") {
  // The path ends in the type's own name, so LeaderboardsParameters is looked for as
  // "Parameters/LeaderboardsParameters".
  const auto config = Assets::Get<Config>(std::string(folder) + "/" + std::string(TypeOf<Config>().name));
  // Fields that the caller does not name take the defaults of the struct, so nothing of the old
  // data is left.
  config->data = std::move(data);
  return config;
}

std::vector<Ref<Object>> SwitchOffAllFeatures() {
  using namespace LiveOpsEvents;
  const auto months = With<MonthlyEvent::MonthlyEventsBank>({.enabled = false}, "DataBanks");
  // The list of months lies beside data, where With does not reach.
  months->configs.clear();
  const auto offers = Assets::Get<SpecialOffersConfig>("Parameters/SpecialOffersConfig");
  // The old type is read before the assignment overwrites it, and all else falls back to defaults.
  for (const auto& offer : offers->SpecialOfferConfigs())
    offer->data = {.type = offer->data.type, .isEnabled = false};
  const auto boosters = Assets::Get<BoostersParameters>("Parameters/BoostersParameters");
  boosters->internalData.BoostersEnabled = false;
  return {months,
          offers,
          boosters,
          With<BattlePassParameters>({.IsBattlepassEnabled = false, .SeasonDurationInSeconds = 0}),
          With<LeaderboardsParameters>({.FeatureEnabled = false}),
          With<DailyQuestsParameters>({.isDailyQuestsEnabled = false}),
          With<DailyDiscountsParameters>({.isDailyDiscountsEnabled = false}),
          With<LiveOpsEventConfigCarBonus>({.enabled = false, .eventDurationHours = 0, .cashMultiplier = 0}),
          With<LiveOpsEventConfigCaseChase>({.enabled = false}),
          With<LiveOpsEventConfigLuckyLap>({.enabled = false}),
          With<LiveOpsEventConfigRecordOfTheDay>({.enabled = false})};
}

}  // namespace Ortavia::Velodash
