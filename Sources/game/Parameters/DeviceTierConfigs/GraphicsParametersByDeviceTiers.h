// How the picture is made on weak and strong devices.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/Parameters/DeviceTierConfigs/EGraphicsTierType.h"
#include "Sources/game/Parameters/DeviceTierConfigs/GpuNameParser.h"
#include "engine/assets/Asset.h"
#include "engine/core/Maths.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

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

}  // namespace Ortavia::Velodash
