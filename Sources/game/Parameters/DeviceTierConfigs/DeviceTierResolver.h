// Finds out how strong the device's graphics chip is, and so how the game may look on it.
#pragma once

#include "Sources/game/Parameters/DeviceTierConfigs/GpuNameParser.h"
#include "Sources/game/Parameters/DeviceTierConfigs/GpuTierConfig.h"
#include "Sources/game/Parameters/DeviceTierConfigs/GraphicsParametersByDeviceTiers.h"

namespace Ortavia::Velodash::Startup {

class DeviceTierResolver final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;
  using ModelNumber = GpuNameParser::ModelNumber;
  using CoresData = GpuNameParser::CoresData;

  struct ModelNumberCompareResult {
    bool IsComparable = false, IsEqualSuffix = false;
    int64_t IndexCompareDifference = std::numeric_limits<int64_t>::max();
    bool operator==(const ModelNumberCompareResult&) const = default;
  };
  struct CoresDataCompareResult {
    int CoresCount = 1, ComparedCoresCount = 1073741823;
    int CoresCountDifference() const { return CoresCount - ComparedCoresCount; }
  };
  /// What the name tells.
  struct GpuModel {
    std::optional<EGPUSeriesName> Series;
    std::optional<ModelNumber> Model;
    std::optional<CoresData> Cores;
  };
  /// How the latest answer came about.
  struct GpuCompareData {
    std::optional<EGPUSeriesName> SeriesName;
    std::optional<ModelNumber> MyModelNumber;
    std::optional<CoresData> MyCoresData;
    std::optional<ModelNumber> ComparedModelNumber;  // of the known chip that comes nearest
    std::optional<CoresData> ComparedCoresData;
    uint32_t ComparedGFlops = 0;  // of this device, about
    Startup::DeviceTierResolver::ModelNumberCompareResult ModelNumberCompareResult;
    Startup::DeviceTierResolver::CoresDataCompareResult CoresDataCompareResult;
    std::optional<GraphicsParametersByDeviceTier> SelectedParameters;
    std::string ProblemInfo;

    bool HasCompared() const { return ComparedModelNumber && SelectedParameters; }
    std::string ToText() const;
  };

  /// Of this device.
  explicit DeviceTierResolver(engine::Ref<ILogger> logger);
  /// `ramAmount` in MB.
  DeviceTierResolver(engine::Ref<ILogger> logger, std::string gpuName, int ramAmount);

  /// `gflops`: 0 for an unknown chip, -1 after a failure, which is logged. None when nothing could be chosen.
  std::optional<GraphicsParametersByDeviceTier> ResolveTier(
      const engine::Ref<GpuTierConfig>& tierConfig,
      const engine::Ref<GraphicsParametersByDeviceTiers>& parameters, float& gflops);
  GpuModel GetGpuData() const;
  /// Whether the name tells series and model.
  bool Validate();

  const GpuCompareData& CompareData() const { return _compareData; }
  std::string ToText() const;

 private:
  std::optional<EGPUSeriesName> TryGetSeriesName() const;
  std::string GetStringForModelNumberAndCoresData(EGPUSeriesName series) const;
  std::optional<ModelNumber> TryGetModelNumber(const std::string& text) const;
  uint32_t GetGpuGFlops(const GpuTierConfig& tierConfig);
  bool IsAndroidLike() const;
  void Error(const std::string& message) const;

  const engine::Ref<ILogger> _logger;
  const std::string GpuName;
  const int RamAmount;
  bool _muteErrors = false;
  GpuCompareData _compareData;
};

}  // namespace Ortavia::Velodash::Startup
