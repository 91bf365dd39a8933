#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventConfigThursdayJackpot.h"

#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "Sources/game/RewardItems/ConfigFaults.h"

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
  const auto& shown = data.lotConfig.lotItems;
  for (const auto& lot : ImportedRecord<ThursdayJackpotData>(json, settings, jsonType).lotConfig.lotItems)
    Refuse(std::ranges::find(shown, lot.lotId, &ThursdayJackpotLotItem::lotId) == shown.end(),
           "a lot without a sector");
  WeeklyEventConfig::ImportFromJson(json, settings, jsonType);
}

engine::Ref<LiveOpsEvent> LiveOpsEventConfigThursdayJackpot::CreateEvent() const {
  return engine::New<LiveOpsEventThursdayJackpot>();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
