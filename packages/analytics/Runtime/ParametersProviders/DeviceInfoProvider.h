// What events tell of the device.
#pragma once

#include <functional>

#include "packages/analytics/Runtime/IAnalyticsService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::AnalyticService {

/// Each is read anew for each event.
class DeviceInfoProvider final : public engine::Object, public IAnalyticsParametersProvider {
 public:
  explicit DeviceInfoProvider(const engine::Ref<Base::ILogger>& logger);

  std::vector<std::string> ParametersId() const override;
  /// AnalyticsServiceException for a key that isn't among them, here and in SetValue.
  ParameterValue GetValue(const std::string& key) const override;
  void Initialize() override {}
  /// From now on, whatever the device says.
  void SetValue(const std::string& key, ParameterValue value);

 private:
  using Getter = std::function<ParameterValue()>;
  const Getter& Find(const std::string& key) const;
  engine::Map<std::string, Getter> _parameters;
};

/// In megabytes. Where the device can't tell, its reason is logged, and the answer is 0.
struct DiskUtilsSafe {
  static int CheckAvailableSpace(Base::ILogger& logger);
  static int CheckTotalSpace(Base::ILogger& logger);
  static int CheckBusySpace(Base::ILogger& logger);
};

}  // namespace RiruzuraVozav::AnalyticService
