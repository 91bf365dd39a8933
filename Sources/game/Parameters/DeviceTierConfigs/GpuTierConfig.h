// Known graphics chips, and how strong they are.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/Parameters/DeviceTierConfigs/EGraphicsTierType.h"
#include "Sources/game/Parameters/DeviceTierConfigs/GpuNameParser.h"
#include "engine/assets/Asset.h"
#include "engine/core/Maths.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

enum class EGPUSeriesName : int {
  Apple = 0,
  Adreno = 1,
  Mali = 2,
  PowerVR = 3,
  Xclipse = 4,
  Immortalis = 5,
  Intel = 6,
  Geforce = 7,
  Radeon = 8
};

struct GpuData {
  EGPUSeriesName _series{};
  Startup::GpuNameParser::ModelNumber _modelNumber;  // read from the name
  Startup::GpuNameParser::CoresData _coresData;
  std::string _name;     // after that of the series
  uint32_t _gflops = 0;  // about
  std::string _comments;

  static constexpr uint32_t MaxGFlops = 65536;
  /// For whoever edits the table: fills in what the name tells. A name that tells too little is logged.
  void Validate(const engine::Ref<RiruzuraVozav::Base::ILogger>& logger, EGPUSeriesName series);

  REFLECTED(GpuData);
};

struct GpuSeriesData {
  EGPUSeriesName _series{};
  std::vector<GpuData> _data;

  REFLECTED(GpuSeriesData);
};

class GpuTierConfig : public engine::Asset, public IJsonExportable {
 public:
  std::vector<GpuSeriesData> _data;

  /// Empty for a series that nobody listed.
  std::vector<GpuData> GetData(EGPUSeriesName series) const;
  const engine::TypeInfo& SerializedType() const override {
    return engine::TypeOf<std::vector<GpuSeriesData>>();
  }
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

  REFLECTED(GpuTierConfig);
};

struct EGPUSeriesNameExtension {
  /// A chip whose name has one of these is of the series.
  static std::vector<std::string> ToStringValues(EGPUSeriesName series);
};

}  // namespace Ortavia::Velodash
