// The versions of Android that the game tells apart.
#pragma once

namespace Ortavia::Velodash {

enum class EAndroidSdkVersion : int {
  ApiLevel19_Android4 = 19,
  ApiLevel22_Android5 = 22,
  ApiLevel23_Android6 = 23,
  ApiLevel25_Android7 = 25,
  ApiLevel27_Android8 = 27,
  ApiLevel28_Android9 = 28,
  ApiLevel29_Android10 = 29,
  ApiLevel30_Android11 = 30,
  ApiLevel31_Android12 = 31,
  ApiLevel32_Android12L = 32,
  ApiLevel33_Android13 = 33,
  ApiLevel34_Android14 = 34,
  ApiLevel35_Android15 = 35
};

struct EAndroidSdkVersionExtension {
  /// The latest that this device has reached.
  static EAndroidSdkVersion GetAndroidSDKVersion();
};

}  // namespace Ortavia::Velodash
