// What events have in common that come once a week and say so in hours and minutes.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/WeeklyWindowActivationStateProvider.h"

namespace Ortavia::Velodash::LiveOpsEvents {

struct WeeklyEventData {
  bool enabled = true;    // of older configs: the bank decides
  int requiredLevel = 1;  // of the player
  DayOfWeek activationDay = DayOfWeek::Saturday;
  int rewardedUnlocksPerRace = 1;
  std::string startTime = "00:00", duration = "00:00";

  bool IsBlockedByRequiredLevel() const;
  /// Throws for one that never opens.
  engine::Ref<WeeklyWindowActivationStateProvider> Window(std::function<bool()> isBlocked) const;
  REFLECTED(WeeklyEventData);
};

template <class Record>
class WeeklyEventConfig : public LiveOpsEventConfigWithData<Record> {
 public:
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override {
    ImportedRecord<Record>(json, settings, jsonType).Window({});  // or the old one stays
    LiveOpsEventConfigWithData<Record>::ImportFromJson(json, settings, jsonType);
  }

 protected:
  virtual bool IsBlocked() const { return this->data.IsBlockedByRequiredLevel(); }
  engine::Ref<ILiveOpsEventsLenghtProvider> CreateStateProvider() const override {
    return this->data.Window([this] { return IsBlocked(); });
  }
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
