/*
 * Picks the graphics settings for a device from a list with one entry per tier. The caller
 * supplies the platform, the memory and the GFlops; each tier is looked up by its type and tested
 * against its own minimums, and the last one that passes is returned as a copy. If none does,
 * fixed defaults are used, so the caller receives settings in any case. The ToText methods turn
 * the settings into readable text.
 */
#include "Sources/game/Parameters/DeviceTierConfigs/GraphicsParametersByDeviceTiers.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/DeviceTierConfigs/DeviceTierResolver.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"

namespace Ortavia::Velodash {

REFLECT(MotionBlurParameters) {
  FIELD(isMotionBlurEnabled);
  FIELD(resolutionDivisor);
  FIELD(sampleCount);
  FIELD(vignettePower);
  FIELD(vignetteCenter);
}

REFLECT(GraphicsParametersByDeviceTier) {
  FIELD(graphicsTierType);
  FIELD(motionBlurParameters);
  FIELD(shadersLOD);
  FIELD(renderMaxResolution);
  FIELD(targetFPS);
  FIELD(fixedTimestep);
  FIELD(MinRamAmountAndroid);
  FIELD(MinRamAmountIos);
  FIELD(MinGpuGFlops);
}

REFLECT(GraphicsParametersByDeviceTiers) {
  BASE(Asset);
  FIELD(graphicsParametersByDeviceTiers);
}

std::string MotionBlurParameters::ToText() const {
  return engine::Format("Enabled: {0}. Resolution Divisor: {1}. Sample Count: {2}", isMotionBlurEnabled,
                        resolutionDivisor, engine::NameOf(sampleCount));
}

using RiruzuraVozav::Base::ILogger;
using Tier = GraphicsParametersByDeviceTier;
// Only the memory limit depends on the platform; the GFlops limit is shared. Being equal to a
// limit is enough.
bool Tier::IsSuitable(bool isAndroid, int ramAmount, float gpuGFlops) const {
  return ramAmount >= (isAndroid ? MinRamAmountAndroid : MinRamAmountIos) && gpuGFlops >= MinGpuGFlops;
}
// The initializers must stay in the order in which the struct declares its fields, or this won't
// compile. Whatever is left out keeps its default there, such as the Low tier type.
Tier Tier::Default() {
  return {.shadersLOD = 350,
          .renderMaxResolution = ERenderResolution::QuadHD,
          .targetFPS = 30,
          .fixedTimestep = 0.025f};
}
std::string Tier::ToText() const {
  return engine::Format(
      "graphicsTierType: {0}\nmotionBlurParameters: {1}\nshadersLOD: {2}\nrenderMaxResolution: {3}\n"
      "targetFPS: {4}\nfixedTimestep: {5}\nMinRamAmountAndroid: {6}\nMinRamAmountIos: {7}\nMinGpuGFlops: {8}",
      engine::NameOf(graphicsTierType), motionBlurParameters.ToText(), shadersLOD,
      engine::NameOf(renderMaxResolution), targetFPS, fixedTimestep, MinRamAmountAndroid, MinRamAmountIos,
      MinGpuGFlops);
}

// Gives a pointer to the list's own entry, not a copy, so don't keep it across a change of the
// list.
const Tier* GraphicsParametersByDeviceTiers::GetGraphicsParametersByGraphicsTier(
    ILogger& logger, EGraphicsTierType tier) const {
  auto found = std::ranges::find(graphicsParametersByDeviceTiers, tier, &Tier::graphicsTierType);
  if (found != graphicsParametersByDeviceTiers.end()) return &*found;
  logger.Error("Can't find 'GraphicsParametersByDeviceTier' for graphics tier type: " + engine::NameOf(tier));
  return nullptr;
}
Tier GraphicsParametersByDeviceTiers::GetBestSuitableGraphicsParameters(ILogger& logger, bool isAndroid,
                                                                        int ramAmount,
                                                                        float gpuGFlops) const {
  const Tier* best = nullptr;
  // Follows the order of the enum, not of the configured list, so entries may be listed in any
  // order. A new tier belongs in the enum at its place by strength, because a later match replaces
  // an earlier one.
  for (const engine::Enumerator& type : engine::TypeOf<EGraphicsTierType>().enumerators) {
    const Tier* tier = GetGraphicsParametersByGraphicsTier(logger, EGraphicsTierType(type.value));
    bool isLow = EGraphicsTierType(type.value) == EGraphicsTierType::Low;
    // The null check comes first because a missing tier is skipped rather than ending the search.
    // Low needs no test and serves as the floor.
    if (tier && (isLow || tier->IsSuitable(isAndroid, ramAmount, gpuGFlops))) best = tier;
  }
  return best ? *best : Tier::Default();
}

}  // namespace Ortavia::Velodash
