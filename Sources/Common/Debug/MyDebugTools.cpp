/*
 * Turns crosses and rectangles into timed debug lines, and a string into a log listing of its
 * characters.
 */
#include "Sources/Common/Debug/MyDebugTools.h"

#include "engine/core/Strings.h"
#include "engine/render/DebugLines.h"

using namespace engine;

void MyDebugTools::DrawCross(Vec3 point, float lineLength, Color color, float duration) {
  for (Vec3 arm : {up, -right}) {
    DebugLines::Add(point + arm * lineLength, point - arm * lineLength, color, duration);
  }
}

/// From the middle to two neighbouring sides. Left, right, top and bottom.
static void DrawEdges(Vec3 center, Vec3 across, Vec3 along, Color color, float duration) {
  for (Vec3 side : {-across, across}) {
    DebugLines::Add(center + side - along, center + side + along, color, duration);
  }
  for (Vec3 side : {along, -along}) {
    DebugLines::Add(center + side - across, center + side + across, color, duration);
  }
}
void MyDebugTools::DrawRect(Vec3 center, Vec2 halfSize, Color color, float duration) {
  DrawEdges(center, right * halfSize.x, up * halfSize.y, color, duration);
}
void MyDebugTools::DrawXZRect(Vec3 center, Vec2 halfSizeXZ, Color color, float duration) {
  // The second component of halfSizeXZ runs along forward, so {2, 3} gives a rectangle 4 wide and
  // 6 deep.
  DrawEdges(center, right * halfSizeXZ.x, forward * halfSizeXZ.y, color, duration);
}

void MyDebugTools::DebugStringChars(std::string_view s) {
  std::string text;
  while (!s.empty()) {
    std::string_view rest = s;
    char32_t code = TakeCharacter(rest);
    // The character is what rest has lost against s: "Ab" logs A with 65, then b with 98, and a
    // character of several bytes stays whole.
    text += std::string(s.substr(0, s.size() - rest.size())) + "  " + std::to_string(uint32_t(code)) + "\n";
    s = rest;
  }
  LogInfo(text);
}
