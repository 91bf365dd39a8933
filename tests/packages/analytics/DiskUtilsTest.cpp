/*
 * Compares the disk figures of DiskUtils with those of the device: whole megabytes, where free and
 * busy space together come close to the total.
 */
#include "packages/analytics/Runtime/DiskUtils.h"

#include "engine/host/Device.h"
#include "tests/engine/Running.h"

using namespace engine;
using RiruzuraVozav::Analytics::DiskUtils;

using DiskUtilsTest = Running;

TEST_F(DiskUtilsTest, FiguresAreMegabytesThatFitTogether) {
  int total = DiskUtils::CheckTotalSpace();
  EXPECT_EQ(total, Device::TotalDiskSpace() >> 20);
  EXPECT_GT(DiskUtils::CheckAvailableSpace(), 0);
  EXPECT_NEAR(DiskUtils::CheckAvailableSpace() + DiskUtils::CheckBusySpace(), total,
              100);  // others write too
}
