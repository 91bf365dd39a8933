/*
 * Picks a graphics tier for the device and puts the settings of a tier into effect on the engine,
 * the camera and the screen. Resolving ends by handing the tier to the player settings, while
 * applying starts from a tier or a parameter block that the caller passes in. Both read preloaded
 * configs, so these have to be in the holder first, and the public steps assert that. When no tier
 * can be found, the built-in default parameters take over.
 */
#include "Sources/game/PlayerProfile/GameParametersByDeviceTierConfigurator.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/Parameters/DeviceTierConfigs/DeviceTierResolver.h"
#include "Sources/game/PlayerProfile/PlayerSettings.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/ScreenResolutionService.h"
#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/render/Quality.h"

namespace Ortavia::Velodash::Startup {

using TierParameters = GraphicsParametersByDeviceTier;

GameParametersByDeviceTierConfigurator::GameParametersByDeviceTierConfigurator(
    engine::Ref<ILogger> logger, engine::Ref<IScreenResolutionService> screenResolutionService)
    : _logger(std::move(logger)), _resolution(std::move(screenResolutionService)) {}

// A null holder counts as not ready, so this can be asked before the holder exists.
bool GameParametersByDeviceTierConfigurator::IsReadyToCompute() const {
  const engine::Ref<ParametersConfigsHolder>& configs = The::ParametersConfigsHolder();
  return configs && configs->HasPreloadedType(engine::TypeOf<GpuTierConfig>()) &&
         configs->HasPreloadedType(engine::TypeOf<GraphicsParametersByDeviceTiers>());
}

void GameParametersByDeviceTierConfigurator::ResolveAndApplyDeviceTier() {
  _logger->Assert(IsReadyToCompute(), "ready to compute");
  EGraphicsTierType tier = ResolveTier();
  // The settings just receive the tier here; this method doesn't call ApplyGraphicsTier itself.
  The::PlayerSettings()->SetSelectGraphicsTier(tier, false, true);
  _logger->Print(engine::Format("Device Tier: {0}", engine::NameOf(tier)));
}

EGraphicsTierType GameParametersByDeviceTierConfigurator::ResolveTier() const {
  engine::Ref<PlayerSettings> settings = The::PlayerSettings();
  // A tier the player chose wins outright: the GPU isn't looked up and GraphicsParametersResolved
  // isn't raised.
  if (settings->HasUserSelectedGraphicsTier()) return settings->SelectedGraphicsTierType();
  // ResolveTier demands this output, but the caller wants the tier alone, so the number is
  // dropped.
  float gflops = 0;
  std::optional<TierParameters> parameters = engine::New<DeviceTierResolver>(_logger)->ResolveTier(
      ParametersOf<GpuTierConfig>(), ParametersOf<GraphicsParametersByDeviceTiers>(), gflops);
  if (!parameters) _logger->Error("Failed to resolve Device Tier");
  EGraphicsTierType tier = parameters.value_or(TierParameters::Default()).graphicsTierType;
  // Raised after a failure too: the first argument is then false and the tier is the one in
  // Default().
  The::ApplicationEvents()->GraphicsParametersResolved.Invoke(parameters.has_value(), tier);
  return tier;
}

float GameParametersByDeviceTierConfigurator::ResolveGpuGFlops(
    engine::Ref<DeviceTierResolver>& resolver) const {
  _logger->Assert(IsReadyToCompute(), "ready to compute");
  // The caller gets the very resolver that did the lookup, in place of whatever its reference held
  // before. The tier found is ignored.
  resolver = engine::New<DeviceTierResolver>(_logger);
  float gflops = 0;
  resolver->ResolveTier(ParametersOf<GpuTierConfig>(), ParametersOf<GraphicsParametersByDeviceTiers>(),
                        gflops);
  return gflops;
}

void GameParametersByDeviceTierConfigurator::ApplyGraphicsTier(EGraphicsTierType graphicsTierType) {
  _logger->Assert(IsReadyToCompute(), "ready to compute");
  engine::Ref<GraphicsParametersByDeviceTiers> tiers = ParametersOf<GraphicsParametersByDeviceTiers>();
  // Null when the config is missing or the lookup has no entry to give; Default() is applied then.
  const TierParameters* found =
      tiers ? tiers->GetGraphicsParametersByGraphicsTier(*_logger, graphicsTierType) : nullptr;
  ApplyGraphicsTierParameters(found ? *found : TierParameters::Default());
}

void GameParametersByDeviceTierConfigurator::ApplyGraphicsTierParameters(
    const TierParameters& graphicsParameters) {
  _logger->Assert(IsReadyToCompute(), "ready to compute");
  // The vignette belongs to the camera.
  MotionBlurParameters& motionBlur = CameraParameters::Instance()->data.MotionBlurParameters;
  // motionBlur refers into the shared CameraParameters instance, so these writes are seen by
  // whatever reads that instance.
  motionBlur.isMotionBlurEnabled = graphicsParameters.motionBlurParameters.isMotionBlurEnabled;
  motionBlur.resolutionDivisor = graphicsParameters.motionBlurParameters.resolutionDivisor;
  motionBlur.sampleCount = graphicsParameters.motionBlurParameters.sampleCount;

  engine::Screen::SetVSyncCount(0);
  // Capped by the display: a target of 120 on a 60 Hz screen gives 60. The cast cuts off
  // fractions, so 59.94 Hz counts as 59.
  engine::Screen::SetFrameRateTarget(
      std::min(graphicsParameters.targetFPS, int(engine::Screen::RefreshRate())));
  engine::Time::SetPhysicsStep(graphicsParameters.fixedTimestep);
  int level = int(graphicsParameters.graphicsTierType);
  engine::Quality::SetLevel(level);
  // Listeners run with the new quality level set, but before the shader detail and the resolution
  // below change.
  The::ApplicationEvents()->GraphicsQualityChanged.Invoke(level);
  // Zero or less leaves the shader detail as it is.
  if (graphicsParameters.shadersLOD > 0) engine::Quality::SetShaderDetail(graphicsParameters.shadersLOD);

  switch (graphicsParameters.renderMaxResolution) {
    case ERenderResolution::None:
      // Goes back to the original size, which undoes a reduction made for an earlier tier.
      _resolution->ApplyResolution(_resolution->OriginWidth(), _resolution->OriginHeight(),
                                   _resolution->FullScreenMode());
      break;
    case ERenderResolution::HD:
      ScaleResolution(1280);
      break;
    case ERenderResolution::FullHD:
      ScaleResolution(1920);
      break;
    case ERenderResolution::QuadHD:
      ScaleResolution(2560);
      break;
    case ERenderResolution::FourK:
      ScaleResolution(3840);
      break;
  }
  _logger->Print(engine::Format(" Applied graphics parameters: {0}", graphicsParameters));
}

void GameParametersByDeviceTierConfigurator::ScaleResolution(int maxAllowedScreenHeight) {
  float width = float(_resolution->OriginWidth()), height = float(_resolution->OriginHeight());
  // The height cancels out, which leaves maxAllowedScreenHeight / (1.7777778 * width), so the
  // limit in effect falls on the width. For 1080 x 2400 and a limit of 1280 the factor is about
  // 0.667 and the result 720 x 1600: the shape is kept, and a screen longer than 16 to 9 may stay
  // higher than the limit.
  float factor = height / width / 1.7777778f * float(maxAllowedScreenHeight) / height;
  bool isScaled = factor < 1;
  if (isScaled) width *= factor, height *= factor;
  // Called even when nothing shrinks, since an earlier tier may have left a smaller size. The sum
  // starts from the original size each time, so repeated calls don't shrink it further.
  _resolution->ApplyResolution(engine::RoundToInt(width), engine::RoundToInt(height),
                               _resolution->FullScreenMode());
  _logger->PrintFiltered(
      [&] {
        return engine::Format("Scaling completed {0}: {1} x {2}) * {3} => {4} x {5}",
                              isScaled ? "scaled" : "not-scaled", _resolution->OriginWidth(),
                              _resolution->OriginHeight(), factor, _resolution->AppliedWidth(),
                              _resolution->AppliedHeight());
      },
      ILogger::EEnableMode::AnyDebug);
}

}  // namespace Ortavia::Velodash::Startup
