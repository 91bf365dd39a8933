// Definitions of events as tables, which people fill in a spreadsheet.
#pragma once

#include <filesystem>

#include "engine/storage/Zip.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"

namespace RiruzuraVozav::AnalyticService {

/// Five tables: Events.csv, ObservableParameters.csv, Parameters.csv, Funnels.csv and FunnelSteps.csv, in any
/// folder. A comma always ends a cell. An Error for a table that is missing or has something twice.
class ZipEventsContainer {
 public:
  struct ZipEvent {
    std::string AdjustToken;  // the event's name at the attribution service
    EventType Type = EventType::Generic;
    std::vector<std::string> AttachedEvents;
  };
  /// `funnelParameter` marks the headings of the tables of funnels.
  explicit ZipEventsContainer(
      const std::vector<engine::Zip::Entry>& zip,
      const std::string& funnelParameter = AnalyticServiceSettings().FunnelEvenParameter);

  engine::Map<std::string, ZipEvent> Events;
  std::vector<std::string> ObservableParameters;
  engine::Map<std::string, std::vector<std::string>> Parameters;  // by event
  std::vector<std::string> Funnels;
  engine::Map<std::string, std::vector<StepIndexPair>> FunnelSteps;
};

struct ZipEventsImporter {
  static ZipEventsContainer Import(const std::filesystem::path& path);
};

}  // namespace RiruzuraVozav::AnalyticService
