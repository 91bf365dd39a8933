/*
 * Maps the device's API level to the highest listed version that it reaches.
 */
#include "Sources/game/Parameters/DeviceTierConfigs/EAndroidSdkVersion.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/DeviceTierConfigs/DeviceTierResolver.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"

namespace Ortavia::Velodash {

EAndroidSdkVersion EAndroidSdkVersionExtension::GetAndroidSDKVersion() {
  const std::vector<engine::Enumerator>& versions = engine::TypeOf<EAndroidSdkVersion>().enumerators;
  int64_t reached = versions.front().value;
  // The last match wins, so the enumerators must be in rising order. Level 26 gives
  // ApiLevel25_Android7, and a level below 19 gives the first entry.
  for (const engine::Enumerator& version : versions) {
    if (version.value <= engine::Device::Profile().systemApi) reached = version.value;
  }
  return EAndroidSdkVersion(reached);
}

}  // namespace Ortavia::Velodash
