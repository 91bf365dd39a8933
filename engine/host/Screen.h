// The screen that the game sees: the device profile's, whatever the window's size.
#pragma once

#include "engine/core/Maths.h"

namespace engine {

enum class FullScreenMode { Exclusive, FullScreenWindow, MaximizedWindow, Windowed };

/// In pixels, (0, 0) at the lower left. The window shows it as large as it can and keeps its shape.
class Screen {
 public:
  static Vec2 Size();
  static int Width();
  static int Height();
  /// How finely the device draws. Places of touches follow, the window stays as it is.
  static void SetResolution(int width, int height, FullScreenMode mode);
  static FullScreenMode Mode();  // FullScreenWindow at the start, as on a phone

  static Rect SafeArea();  // free of the camera's notch and of round corners
  static float Dpi();
  static float RefreshRate();  // pictures a second

  /// Frames a second; below 1: as many as the screen shows.
  static int FrameRateTarget();
  static void SetFrameRateTarget(int framesPerSecond);
  static double FramesPerSecond();  // that is, what they are to be
  /// How many refreshes of the screen a frame lasts; 0: it doesn't wait for them.
  static int VSyncCount();  // 1 at the start
  static void SetVSyncCount(int refreshes);
};

}  // namespace engine
