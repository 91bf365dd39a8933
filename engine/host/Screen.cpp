/*
 * Keeps the resolution, mode and frame pace that the game chose, apart from the profile, which
 * describes the device itself. The size starts as the profile's and then goes its own way, so
 * whatever the profile gives in pixels has to be scaled to it.
 */
#include "engine/host/Screen.h"

#include <algorithm>

#include "engine/core/Static.h"
#include "engine/host/Device.h"

namespace engine {

namespace {

struct State {
  // Read when the state is made; a later SetProfile doesn't change the size.
  int width = Device::Profile().screenWidth, height = Device::Profile().screenHeight;
  FullScreenMode mode = FullScreenMode::FullScreenWindow;
  int frameRateTarget = 0, vsyncCount = 1;
};
Static<State> state;

}  // namespace

int Screen::Width() { return state->width; }
int Screen::Height() { return state->height; }
Vec2 Screen::Size() { return {state->width, state->height}; }

void Screen::SetResolution(int width, int height, FullScreenMode mode) {
  state->width = std::max(width, 1);  // the game divides by them
  state->height = std::max(height, 1);
  state->mode = mode;
}
FullScreenMode Screen::Mode() { return state->mode; }

Rect Screen::SafeArea() {
  const DeviceProfile& device = Device::Profile();
  // Notches are in the profile's pixels. At 540 x 960 on a 1080 x 1920 device the scale is 0.5, so
  // a top notch of 100 leaves a height of 910. SetProfile keeps the divisors above 0.
  Vec2 scale = Size() / Vec2(device.screenWidth, device.screenHeight);
  Vec2 min = scale * Vec2(device.notchLeft, device.notchBottom);
  Vec2 max = scale * Vec2(device.screenWidth - device.notchRight, device.screenHeight - device.notchTop);
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}
float Screen::Dpi() { return Device::Profile().dpi; }
float Screen::RefreshRate() { return Device::Profile().refreshRate; }

int Screen::FrameRateTarget() { return state->frameRateTarget; }
void Screen::SetFrameRateTarget(int framesPerSecond) { state->frameRateTarget = framesPerSecond; }
double Screen::FramesPerSecond() {
  return state->frameRateTarget > 0 ? state->frameRateTarget : RefreshRate();
}
int Screen::VSyncCount() { return state->vsyncCount; }
// 7 becomes 4, and -1 becomes 0.
void Screen::SetVSyncCount(int refreshes) { state->vsyncCount = std::clamp(refreshes, 0, 4); }

}  // namespace engine
