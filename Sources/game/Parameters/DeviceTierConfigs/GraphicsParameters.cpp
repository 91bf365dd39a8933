/*
 * Decides which graphics settings a device gets and holds the table of chips that tells how strong
 * its graphics are. The choice walks through the tiers, looks each one up in the configured list
 * and compares its minimum memory and GFlops with those of the device; built-in settings step in
 * when nothing fits. The chip table is a separate asset, whose rows are filled in by Validate and
 * read by series. The two meet only through the GFlops figure that a caller passes in.
 */
#include "Sources/game/Parameters/DeviceTierConfigs/GraphicsParameters.h"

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

REFLECT(GpuData) {
  FIELD(_series);
  FIELD(_modelNumber);
  FIELD(_coresData);
  FIELD(_name);
  FIELD(_gflops);
  FIELD(_comments);
}

REFLECT(GpuSeriesData) {
  FIELD(_series);
  FIELD(_data);
}

REFLECT(GpuTierConfig) {
  BASE(Asset);
  FIELD(_data);
}

std::string MotionBlurParameters::ToText() const {
  return engine::Format("Enabled: {0}. Resolution Divisor: {1}. Sample Count: {2}", isMotionBlurEnabled,
                        resolutionDivisor, engine::NameOf(sampleCount));
}

using RiruzuraVozav::Base::ILogger;
using Tier = GraphicsParametersByDeviceTier;
// Both limits are inclusive and both must hold. With minimums of 4096 MB on Android and 500
// GFlops, a device with exactly 4096 and 500 passes, and one with 8192 and 499 does not. A minimum
// left at 0 asks for nothing.
bool Tier::IsSuitable(bool isAndroid, int ramAmount, float gpuGFlops) const {
  return ramAmount >= (isAndroid ? MinRamAmountAndroid : MinRamAmountIos) && gpuGFlops >= MinGpuGFlops;
}
// Fields not named here keep the initializers of the struct, so this is a Low tier with motion
// blur off and no minimums. A step of 0.025 s makes 40 fixed steps a second, against 30 frames.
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

// The pointer leads into the vector, so it holds only until the list is changed. Where a tier is
// listed twice, the first entry is used.
const Tier* GraphicsParametersByDeviceTiers::GetGraphicsParametersByGraphicsTier(
    ILogger& logger, EGraphicsTierType tier) const {
  auto found = std::ranges::find(graphicsParametersByDeviceTiers, tier, &Tier::graphicsTierType);
  if (found != graphicsParametersByDeviceTiers.end()) return &*found;
  logger.Error("Can't find 'GraphicsParametersByDeviceTier' for graphics tier type: " + engine::NameOf(tier));
  return nullptr;
}
// Returns a copy, so the result outlives changes to the list.
Tier GraphicsParametersByDeviceTiers::GetBestSuitableGraphicsParameters(ILogger& logger, bool isAndroid,
                                                                        int ramAmount,
                                                                        float gpuGFlops) const {
  const Tier* best = nullptr;
  // The last tier that passes wins, so the enumerators have to run from weak to strong. There is
  // no early exit: a tier that fails does not stop a later one with lower minimums from being
  // chosen. Each tier without an entry logs an error on every call, even if the device could not
  // have used it.
  for (const engine::Enumerator& type : engine::TypeOf<EGraphicsTierType>().enumerators) {
    const Tier* tier = GetGraphicsParametersByGraphicsTier(logger, EGraphicsTierType(type.value));
    bool isLow = EGraphicsTierType(type.value) == EGraphicsTierType::Low;
    // Low is taken without a look at its minimums, so that a device below all limits still gets
    // configured settings.
    if (tier && (isLow || tier->IsSuitable(isAndroid, ramAmount, gpuGFlops))) best = tier;
  }
  // Reached with null only if Low has no entry and no other tier fits, as with an empty list.
  return best ? *best : Tier::Default();
}

// Run it again after the name or series changes, since the model number and cores are derived from
// them and stored. A row without a name gets its series and nothing more.
void GpuData::Validate(const engine::Ref<ILogger>& logger, EGPUSeriesName series) {
  _series = series;
  if (_name.empty()) return;
  std::string seriesName = engine::NameOf(series);
  constexpr int maxRam = 65536;
  // The resolver wants a full chip name, but a row stores only what follows the series: Mali and
  // "G78 MP14" are joined to "Mali G78 MP14". No device stands behind a row, so a fixed amount of
  // memory is passed.
  auto resolver = engine::New<Startup::DeviceTierResolver>(logger, seriesName + " " + _name, maxRam);
  if (!resolver->Validate()) logger->Error("Fix it: " + _name);
  // Caps a mistyped figure without a log entry: 70000 becomes 65536.
  _gflops = std::min(_gflops, MaxGFlops);
  Startup::DeviceTierResolver::GpuModel model = resolver->GetGpuData();
  _modelNumber = model.Model.value_or(Startup::GpuNameParser::ModelNumber());
  _coresData = model.Cores.value_or(Startup::GpuNameParser::CoresData());
}

std::vector<GpuData> GpuTierConfig::GetData(EGPUSeriesName series) const {
  auto found = std::ranges::find(_data, series, &GpuSeriesData::_series);
  return found == _data.end() ? std::vector<GpuData>() : found->_data;
}
// Only the list of series is written, not the asset around it, which matches the type that
// SerializedType names and ImportFromJson reads.
std::string GpuTierConfig::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                        EJsonType jsonType) const {
  return *JsonExtensions::SerializeToJson(_data, prettyPrint, settings, jsonType, true);
}
void GpuTierConfig::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                   EJsonType jsonType) {
  _data = ImportedRecord<std::vector<GpuSeriesData>>(json, settings, jsonType);
}

EAndroidSdkVersion EAndroidSdkVersionExtension::GetAndroidSDKVersion() {
  const std::vector<engine::Enumerator>& versions = engine::TypeOf<EAndroidSdkVersion>().enumerators;
  // Starting from the first entry gives a device older than all of them a valid value: API 18
  // yields 19.
  int64_t reached = versions.front().value;
  // The last entry not above the device's API is kept, which is the latest one only while the list
  // ascends. API 24 has no entry and yields 23; API 40 yields 35.
  for (const engine::Enumerator& version : versions) {
    if (version.value <= engine::Device::Profile().systemApi) reached = version.value;
  }
  return EAndroidSdkVersion(reached);
}

// There is no default label, so a compiler can warn when a new series is left out. The throw below
// catches numbers cast to the enum that match no series.
std::vector<std::string> EGPUSeriesNameExtension::ToStringValues(EGPUSeriesName series) {
  switch (series) {
    case EGPUSeriesName::Apple:
      return {"Apple"};
    case EGPUSeriesName::Adreno:
      return {"Adreno"};
    case EGPUSeriesName::Mali:
      return {"Mali"};
    case EGPUSeriesName::PowerVR:
      return {"PowerVR"};
    case EGPUSeriesName::Xclipse:
      return {"Samsung", "Xclipse"};
    case EGPUSeriesName::Immortalis:
      return {"Immortalis"};
    case EGPUSeriesName::Intel:
      return {"Intel(R)", "Intel"};
    case EGPUSeriesName::Geforce:
      return {"Nvidia", "Geforce"};
    case EGPUSeriesName::Radeon:
      return {"Amd", "Radeon"};
  }
  throw engine::RangeError("no such series of graphics chips: " + std::to_string(int(series)));
}

}  // namespace Ortavia::Velodash
