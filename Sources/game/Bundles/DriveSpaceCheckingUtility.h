// How much more fits on the device.
#pragma once

#include "engine/host/Device.h"

namespace Ortavia::Velodash {

struct DriveSpaceCheckingUtility {
  /// In bytes.
  static int64_t GetAvailableDriveSpaceForPersistentData() { return engine::Device::FreeDiskSpace(); }
};

}  // namespace Ortavia::Velodash
