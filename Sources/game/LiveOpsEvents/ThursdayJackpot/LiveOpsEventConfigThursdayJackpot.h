// When the jackpot's boxes lie on the road, and what they are worth.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/WeeklyEventConfig.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/ThursdayJackpotLotsConfig.h"

namespace Ortavia::Velodash::LiveOpsEvents {

struct ThursdayJackpotData : WeeklyEventData {
  ThursdayJackpotLotsConfig lotConfig;
  REFLECTED(ThursdayJackpotData);
};

class LiveOpsEventConfigThursdayJackpot final : public WeeklyEventConfig<ThursdayJackpotData> {
 public:
  static constexpr std::string_view ID = "thursday_jackpot";

  std::string_view Name() const override { return "Thursday Jackpot"; }
  std::string_view Id() const override { return ID; }
  engine::Ref<LiveOpsEvent> CreateEvent() const override;
  bool IsCollectableAvailable(ECollectableKind kind, int) const override {
    return kind == ECollectableKind::JackpotBox;
  }
  void SetEnabled(bool enabled) override { ForceEnabled(enabled); }
  /// Refuses lots that the wheel doesn't show.
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;
  REFLECTED(LiveOpsEventConfigThursdayJackpot);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
