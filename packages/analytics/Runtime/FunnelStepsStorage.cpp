/*
 * Remembers the passed steps of one funnel in a list that is mirrored as JSON in the preferences.
 * The constructor loads the entry, AddStep writes the whole list anew, and Clear drops both.
 */
#include "packages/analytics/Runtime/FunnelStepsStorage.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Preferences.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

namespace {

struct FunnelStepsData {
  std::vector<std::string> steps;
  REFLECTED(FunnelStepsData);
};
REFLECT(FunnelStepsData) { FIELD(steps); }

}  // namespace

FunnelStepsStorage::FunnelStepsStorage(std::string funnelId) : FunnelId(std::move(funnelId)) {
  const std::string stored = Preferences::Text(Key());
  if (stored.empty()) return;
  try {
    for (const std::string& step : json::ReadFields<FunnelStepsData>(stored).steps) {
      // Skips repeats in the stored list, so that a step is held once, as AddStep also ensures.
      if (!ContainsStep(step)) _steps.push_back(step);
    }
  } catch (const json::Error& error) {
    // The funnel then starts with no steps, and the next AddStep overwrites the unreadable entry.
    LogWarning("the steps of the funnel " + FunnelId + " can't be read: " + error.Message());
  }
}

bool FunnelStepsStorage::ContainsStep(const std::string& stepId) const {
  return std::ranges::find(_steps, stepId) != _steps.end();
}
void FunnelStepsStorage::AddStep(const std::string& stepId) {
  if (ContainsStep(stepId)) return;
  _steps.push_back(stepId);
  Preferences::SetText(Key(), json::WriteFields(FunnelStepsData{_steps}));
}
void FunnelStepsStorage::Clear() {
  _steps.clear();
  Preferences::Delete(Key());
}

// Another prefix would make the game forget the steps that players have already passed.
std::string FunnelStepsStorage::Key() const { return "funnel_event_pass_mark-" + FunnelId; }

}  // namespace RiruzuraVozav::AnalyticService
