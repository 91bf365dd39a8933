/*
 * Collects lines in world space from game code and draws them over the picture as thin quads. Add
 * and AddSphere fill one shared list, Living drops what is outdated, and Paint, hooked to the
 * screen's painter at start-up, projects the rest through the main camera.
 */
#include "engine/render/DebugLines.h"

#include "engine/core/Static.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"

namespace engine {

static Static<std::vector<DebugLines::Line>> lines;
static Static<int64_t> cleanedIn;

static std::vector<DebugLines::Line>& Living() {
  // The first call in a frame cleans; later ones find its number stored already. A line goes only
  // when it is from an earlier frame and its time is up, so one of 0 seconds still lasts through
  // its own frame.
  if (std::exchange(*cleanedIn, Time::Frame()) != Time::Frame()) {
    std::erase_if(*lines, [](const DebugLines::Line& line) {
      return line.frame < Time::Frame() && line.until <= Time::Game();
    });
  }
  return *lines;
}

const std::vector<DebugLines::Line>& DebugLines::Lines() { return Living(); }

void DebugLines::Add(Vec3 from, Vec3 to, Color color, float seconds) {
  if (Device::Profile().editor) {
    Living().push_back({from, to, color, Time::Game() + double(seconds), Time::Frame()});
  }
}

void DebugLines::AddSphere(Vec3 center, float radius, Color color, float seconds) {
  constexpr int sides = 16;
  for (int axis = 0; axis < 3; ++axis) {
    auto point = [&](int side) {
      float angle = 2 * pi * float(side) / sides;
      Vec3 place = center;
      place[(axis + 1) % 3] += radius * std::cos(angle);
      place[(axis + 2) % 3] += radius * std::sin(angle);
      return place;
    };
    for (int side = 0; side < sides; ++side) Add(point(side), point(side + 1), color, seconds);
  }
}

static void Paint(Painter& painter) {
  Ref<Camera> camera = Camera::Main();
  if (!camera || Living().empty()) return;
  constexpr float halfWidth = 1.5f;  // pixels
  painter.SetSize(painter.PixelSize());
  for (const DebugLines::Line& line : Living()) {
    // What lies behind the camera has no place on the screen.
    float from = (camera->WorldToCamera() * Vec4(line.from, 1)).z - camera->NearClip();
    float to = (camera->WorldToCamera() * Vec4(line.to, 1)).z - camera->NearClip();
    if (from <= 0 && to <= 0) continue;
    // Where the line crosses the near plane: depths of -1 and 3 give a share of -1 / -4 = 0.25.
    // Used only when one end lies behind that plane.
    Vec3 edge = line.from + (line.to - line.from) * (from / (from - to));
    Vec2 a(camera->WorldToViewport(from < 0 ? edge : line.from));
    Vec2 b(camera->WorldToViewport(to < 0 ? edge : line.to));
    a *= painter.Size(), b *= painter.Size();
    Vec2 along = b != a ? glm::normalize(b - a) * halfWidth : Vec2(halfWidth, 0);
    Vec2 side(-along.y, along.x);
    painter.Quad({a - side, a + side, b + side, b - side}, {}, line.color, nullptr);
  }
}
static const bool hooked = Painter::OnScreen(&Paint);

}  // namespace engine
