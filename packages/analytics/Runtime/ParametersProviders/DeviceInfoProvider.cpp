/*
 * Answers questions about the device by key, from a map of functions that are run when a value is
 * asked for. The constructor fills the map, mostly with readers of single fields of the device
 * profile. GetValue runs the function it finds, and SetValue puts a constant in its place. The
 * functions at the end wrap the disk checks so that a failure is logged and becomes a number
 * instead of reaching whoever builds an event.
 */
#include "packages/analytics/Runtime/ParametersProviders/DeviceInfoProvider.h"

#include "engine/host/Device.h"
#include "engine/render/Quality.h"
#include "packages/analytics/Runtime/DiskUtils.h"

using namespace engine;
using RiruzuraVozav::Analytics::DiskUtils;

namespace RiruzuraVozav::AnalyticService {

// The field is a template argument, so each use is a plain function without captured state that
// fits Getter. The profile is asked at the call, not when the map is built.
template <auto field>
static ParameterValue Of() {
  return Device::Profile().*field;
}

// Several fields appear under two keys, such as graphics under gpu_name_at_device and device_gpu.
// The entries are separate, so SetValue on one leaves the other as it was. The storage entry
// captures the Ref by value, which keeps the logger alive as long as the entry.
DeviceInfoProvider::DeviceInfoProvider(const Ref<Base::ILogger>& logger)
    : _parameters{{"gpu_name_at_device", Of<&DeviceProfile::graphics>},
                  {"cpu_name_at_device", Of<&DeviceProfile::processor>},
                  {"total_ram_at_device", Of<&DeviceProfile::memoryMegabytes>},
                  {"total_gpu_ram_at_device", Of<&DeviceProfile::graphicsMegabytes>},
                  {"device_name", Of<&DeviceProfile::name>},
                  {"device_model", Of<&DeviceProfile::model>},
                  {"device_os_name", Of<&DeviceProfile::systemFamily>},
                  {"device_os_version", Of<&DeviceProfile::systemName>},
                  {"device_gpu", Of<&DeviceProfile::graphics>},
                  {"device_cpu", Of<&DeviceProfile::processor>},
                  {"device_total_ram", Of<&DeviceProfile::memoryMegabytes>},
                  {"device_total_gpu_ram", Of<&DeviceProfile::graphicsMegabytes>},
                  {"device_storage_available",
                   [logger] { return ParameterValue(DiskUtilsSafe::CheckAvailableSpace(*logger)); }},
                  {"game_quality_settings", [] { return ParameterValue(Quality::LevelName()); }}} {}

std::vector<std::string> DeviceInfoProvider::ParametersId() const {
  std::vector<std::string> all;
  for (const auto& [key, getter] : _parameters) all.push_back(key);
  return all;
}

// The reference points into _parameters, so what it shows changes when SetValue replaces that
// entry.
const DeviceInfoProvider::Getter& DeviceInfoProvider::Find(const std::string& key) const {
  const std::string provider = "Parameters provider DeviceInfoProvider, ";
  if (key.empty()) throw AnalyticsServiceException(provider + "key is null or empty");
  const Getter* getter = _parameters.TryGet(key);
  if (!getter) throw AnalyticsServiceException(provider + "not contains value for key: " + key);
  return *getter;
}
ParameterValue DeviceInfoProvider::GetValue(const std::string& key) const { return Find(key)(); }
void DeviceInfoProvider::SetValue(const std::string& key, ParameterValue value) {
  // Called for its exception alone: an unknown key stops here, so SetValue can't add one and
  // ParametersId stays the same.
  Find(key);
  _parameters.at(key) = [value = std::move(value)] { return value; };
}

// Catches what derives from std::exception; anything else passes through. A result of 0 can
// therefore mean a full disk or a failed check, and the log tells them apart.
static int Check(int (*check)(bool), Base::ILogger& logger) {
  try {
    return check(true);
  } catch (const std::exception&) {
    logger.Message(Describe(std::current_exception()));
    return 0;
  }
}
int DiskUtilsSafe::CheckAvailableSpace(Base::ILogger& logger) {
  return Check(&DiskUtils::CheckAvailableSpace, logger);
}
int DiskUtilsSafe::CheckTotalSpace(Base::ILogger& logger) {
  return Check(&DiskUtils::CheckTotalSpace, logger);
}
int DiskUtilsSafe::CheckBusySpace(Base::ILogger& logger) { return Check(&DiskUtils::CheckBusySpace, logger); }

}  // namespace RiruzuraVozav::AnalyticService
