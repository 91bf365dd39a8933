/*
 * Reads the jackpot's settings, creates its event, and makes sure that each lot has a sector on
 * the wheel. The sectors are taken from the wheel's own asset, so lots and wheel have to be
 * changed together.
 */
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventConfigThursdayJackpot.h"

#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/UILiveOpsScreenThursdayJackpot.h"
#include "Sources/game/RewardItems/ConfigFaults.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(ThursdayJackpotData) {
  BASE(WeeklyEventData);
  FIELD(lotConfig);
}
REFLECT(LiveOpsEventConfigThursdayJackpot) {
  BASE(LiveOpsEventConfig);
  FIELD(data);
}

void LiveOpsEventConfigThursdayJackpot::ImportFromJson(const std::string& json,
                                                       const engine::json::Settings& settings,
                                                       EJsonType jsonType) {
  const auto wheel = engine::Assets::Get<engine::SceneObject>("UI/Parts/Wheel");
  const auto sectors = wheel->GetAllInChildren<UILiveOpsThursdayJackpotSector>(true);
  // The lots are checked on a record of their own before the base class imports the same text, so
  // a refused lot leaves this config as it was. If the sectors carry lots 1, 2 and 3, a lot 4 is
  // refused; a sector without a lot is fine.
  for (const auto& lot : ImportedRecord<ThursdayJackpotData>(json, settings, jsonType).lotConfig.lotItems)
    Refuse(std::ranges::none_of(sectors, [&](const auto& sector) { return sector->lotId == lot.lotId; }),
           "a lot without a sector");
  WeeklyEventConfig::ImportFromJson(json, settings, jsonType);
}

engine::Ref<LiveOpsEvent> LiveOpsEventConfigThursdayJackpot::CreateEvent() const {
  return engine::New<LiveOpsEventThursdayJackpot>();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
