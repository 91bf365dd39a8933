// What most events tell: the session, the level, the times, the test of variants.
#pragma once

#include "packages/analytics/Runtime/IAnalyticsService.h"

namespace Ortavia::Analytics::Velodash {

class ExtraBaseParametersProvider final
    : public engine::Object,
      public RiruzuraVozav::AnalyticService::IAnalyticsParametersProvider {
 public:
  using ParameterValue = RiruzuraVozav::AnalyticService::ParameterValue;

  std::vector<std::string> ParametersId() const override;
  ParameterValue GetValue(const std::string& key) const override;
  void Initialize() override {}
};

}  // namespace Ortavia::Analytics::Velodash
