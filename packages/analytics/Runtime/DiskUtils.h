// How much room the device's storage has.
#pragma once

namespace RiruzuraVozav::Analytics {

/// In whole megabytes. Throws when the system can't tell. Here one disk holds both kinds of storage.
struct DiskUtils {
  static int CheckAvailableSpace(bool isExternalStorage = true);
  static int CheckTotalSpace(bool isExternalStorage = true);
  static int CheckBusySpace(bool isExternalStorage = true);
};

}  // namespace RiruzuraVozav::Analytics
