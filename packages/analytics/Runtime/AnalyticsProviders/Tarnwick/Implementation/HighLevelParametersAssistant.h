// An event as the collector takes it.
#pragma once

#include "packages/analytics/Runtime/Event.h"

namespace RiruzuraVozav::AnalyticService {

/// Copies may be used on any thread.
class HighLevelParametersAssistant {
 public:
  struct Ids {
    std::string Adid, GpsAdid, AppToken, AppId;
  };
  /// What all events of this run have in common stands in it from now on.
  explicit HighLevelParametersAssistant(const Ids& ids);

  engine::json::Value RecordOf(IEvent& event) const;

 private:
  engine::json::Value appSession_;
};

}  // namespace RiruzuraVozav::AnalyticService
