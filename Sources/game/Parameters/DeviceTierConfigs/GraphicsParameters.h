// How the picture is made on weak and strong devices.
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
/// The versions of Android that the game tells apart.
enum class EAndroidSdkVersion : int {
  ApiLevel19_Android4 = 19,
  ApiLevel22_Android5 = 22,
  ApiLevel23_Android6 = 23,
  ApiLevel25_Android7 = 25,
  ApiLevel27_Android8 = 27,
  ApiLevel28_Android9 = 28,
  ApiLevel29_Android10 = 29,
  ApiLevel30_Android11 = 30,
  ApiLevel31_Android12 = 31,
  ApiLevel32_Android12L = 32,
  ApiLevel33_Android13 = 33,
  ApiLevel34_Android14 = 34,
  ApiLevel35_Android15 = 35
};
enum class ERenderResolution : int { None = 0, HD = 1, FullHD = 2, QuadHD = 3, FourK = 4 };
enum class EMotionBlurSampleCount : int { Six = 6, Eight = 8, Ten = 10 };

struct MotionBlurParameters {
  bool isMotionBlurEnabled = false;
  int resolutionDivisor = 0;
  EMotionBlurSampleCount sampleCount = EMotionBlurSampleCount::Six;
  float vignettePower = 0;
  engine::Vec2 vignetteCenter{0, 0};

  std::string ToText() const;

  REFLECTED(MotionBlurParameters);
};

struct GraphicsParametersByDeviceTier {
  EGraphicsTierType graphicsTierType = EGraphicsTierType::Low;
  MotionBlurParameters motionBlurParameters;
  int shadersLOD = 0;
  ERenderResolution renderMaxResolution{};
  int targetFPS = 60;
  float fixedTimestep = 0.02f;                       // seconds
  int MinRamAmountAndroid = 0, MinRamAmountIos = 0;  // MB; the second everywhere else
  float MinGpuGFlops = 0;

  bool IsSuitable(bool isAndroid, int ramAmount, float gpuGFlops) const;
  /// When there is no config at all.
  static GraphicsParametersByDeviceTier Default();
  std::string ToText() const;  // a line a field

  REFLECTED(GraphicsParametersByDeviceTier);
};

class GraphicsParametersByDeviceTiers : public engine::Asset {
 public:
  std::vector<GraphicsParametersByDeviceTier> graphicsParametersByDeviceTiers;

  using ILogger = RiruzuraVozav::Base::ILogger;
  /// Null, and logged, when there is none.
  const GraphicsParametersByDeviceTier* GetGraphicsParametersByGraphicsTier(ILogger& logger,
                                                                            EGraphicsTierType tier) const;
  /// The highest tier that the device is strong enough for.
  GraphicsParametersByDeviceTier GetBestSuitableGraphicsParameters(ILogger& logger, bool isAndroid,
                                                                   int ramAmount, float gpuGFlops) const;

  REFLECTED(GraphicsParametersByDeviceTiers);
};

// ---- Known graphics chips ----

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
struct EAndroidSdkVersionExtension {
  /// The latest that this device has reached.
  static EAndroidSdkVersion GetAndroidSDKVersion();
};
struct EGraphicsTierTypeExtenstions {
  static EGraphicsTierType GetMax(EGraphicsTierType a, EGraphicsTierType b) { return std::max(a, b); }
};

}  // namespace Ortavia::Velodash
