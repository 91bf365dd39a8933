// The seasons of the months.
#pragma once

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash::MonthlyEvent {

struct MonthlyEventConfigData {
  std::string eventId;
  bool enabled = false;
  std::string startDate, endDate;  // "2025-03-01T00:00:00Z"

  REFLECTED(MonthlyEventConfigData);
};

class MonthlyEventsBank final : public engine::Asset {
 public:
  std::vector<MonthlyEventConfigData> configs;

  REFLECTED(MonthlyEventsBank);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
