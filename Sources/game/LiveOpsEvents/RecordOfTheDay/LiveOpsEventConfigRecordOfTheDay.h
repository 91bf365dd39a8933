// The stars that races are worth while a day's record runs.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"

namespace Ortavia::Velodash::LiveOpsEvents {

struct RecordOfTheDayData {
  JsonList<int> raceScoreByPlace;  // [0]: the winner's
  REFLECTED(RecordOfTheDayData);
};

class LiveOpsEventConfigRecordOfTheDay final : public ConfigWithData<RecordOfTheDayData> {
 public:
  static constexpr std::string_view ID = "record_of_the_day";
  REFLECTED(LiveOpsEventConfigRecordOfTheDay);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
