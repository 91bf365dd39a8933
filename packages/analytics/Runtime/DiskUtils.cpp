/*
 * Reads the device's free and total disk bytes and gives them in megabytes; busy space is the
 * difference of the two.
 */
#include "packages/analytics/Runtime/DiskUtils.h"

#include "engine/host/Device.h"

using engine::Device;

namespace RiruzuraVozav::Analytics {

// The division drops the remainder: 1572864 bytes, one and a half megabytes, give 1.
static int Megabytes(int64_t bytes) { return int(bytes / (1024 * 1024)); }

int DiskUtils::CheckAvailableSpace(bool) { return Megabytes(Device::FreeDiskSpace()); }
int DiskUtils::CheckTotalSpace(bool) { return Megabytes(Device::TotalDiskSpace()); }
int DiskUtils::CheckBusySpace(bool) { return Megabytes(Device::TotalDiskSpace() - Device::FreeDiskSpace()); }

}  // namespace RiruzuraVozav::Analytics
