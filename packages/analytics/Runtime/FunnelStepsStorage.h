// Which steps of a funnel were told.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Object.h"

namespace RiruzuraVozav::AnalyticService {

/// In the preferences: it outlasts the game.
class FunnelStepsStorage final : public engine::Object {
 public:
  explicit FunnelStepsStorage(std::string funnelId);

  const std::string FunnelId;
  /// In the order in which they were passed.
  const std::vector<std::string>& CompletedSteps() const { return _steps; }
  bool ContainsStep(const std::string& stepId) const;
  void AddStep(const std::string& stepId);
  void Clear();

 private:
  std::string Key() const;
  std::vector<std::string> _steps;
};

}  // namespace RiruzuraVozav::AnalyticService
