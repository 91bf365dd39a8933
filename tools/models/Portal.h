// What stands over the road where a race begins or ends, and what lies on it there.
#pragma once

#include "tools/models/Obstacle.h"

namespace models {

enum class Portal { Start, Finish };

/// Its origin lies on the middle of the road. Seen from 150 m.
engine::Ref<engine::Mesh> MakePortal(Portal kind, const WarningColors& colors);

/// The lamps over the start are dark. These lie on them when they shine, from left to right.
struct StartLamp {
  const char* name;
  uint32_t color;
};
constexpr StartLamp startLamps[]{
    {"RedLight1", 0xff3b30}, {"RedLight2", 0xff3b30}, {"Orange", 0xffa01f}, {"Green", 0x3dff6e}};
engine::Ref<engine::Mesh> MakeStartLamp(int index);

/// A frame of light over a field of 3.4 by 10 m, whose middle is the origin. The field is the first part; its
/// texture coordinates are metres.
engine::Ref<engine::Mesh> MakeBoost();

}  // namespace models
