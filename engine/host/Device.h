// What the game knows of the device it runs on.
#pragma once

#include <string>

#include "engine/core/Maths.h"
#include "engine/reflection/Type.h"

namespace engine {

enum class Reachability { None, Carrier, LocalNetwork };

/// A phone, as a JSON file describes it. What a file leaves out stays as here.
struct DeviceProfile {
  std::string platform = "Android";  // or "Ios"
  bool editor = false, developmentBuild = false;

  std::string applicationId = "com.ortavia.velodash", applicationName = "Velodash", version = "1.0.0";
  std::string installationId;  // ask Device::InstallationId()

  std::string model = "Velo One", name = "Velo";
  std::string systemName = "Android OS 13 / API-33", systemFamily = "Other";
  int systemApi = 33;
  std::string language = "English";
  Reachability network = Reachability::LocalNetwork;

  std::string processor = "ARM64 FP ASIMD AES";
  int processors = 8, processorMegahertz = 2400, memoryMegabytes = 6144;
  std::string graphics = "Mali-G78 MP14", graphicsVendor = "ARM", graphicsApi = "OpenGLES3";
  int graphicsMegabytes = 2048;

  int screenWidth = 1080, screenHeight = 1920;
  float dpi = 420, refreshRate = 60;
  // Pixels that the safe area leaves out.
  int notchLeft = 0, notchBottom = 0, notchRight = 0, notchTop = 0;

  REFLECTED(DeviceProfile);
};

class Device {
 public:
  static const DeviceProfile& Profile();
  /// As if the device changed: the network goes, the language is another. The screen's size stays.
  static void SetProfile(DeviceProfile profile);
  /// Error when the file can't be read or isn't a profile.
  static DeviceProfile ReadProfile(const std::string& file);

  /// The profile's, or one that is made at the first start and kept.
  static std::string InstallationId();

  static std::string Clipboard();
  static void SetClipboard(const std::string& text);

  /// Bytes on the disk that holds saved data.
  static int64_t FreeDiskSpace();
  static int64_t TotalDiskSpace();

  /// Shows a page outside of the game. Only web addresses and pages of the store ("market://") are opened;
  /// false for any other, and off-screen.
  static bool OpenLink(const std::string& address);
  /// The latest that it would open, off-screen too.
  static const std::string& OpenedLink();
};

}  // namespace engine
