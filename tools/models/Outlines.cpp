/*
 * Lists the corners of flat shapes, counterclockwise around the origin, without repeating the
 * first one at the end. Some are worked out from angles; others are written down for the right
 * half alone and completed by Mirrored, so a change to one side shows on both.
 */
#include "tools/models/Outlines.h"

namespace models {

namespace {

Vec2 At(float degrees, float radius) {
  return radius * Vec2(std::cos(degrees * pi / 180), std::sin(degrees * pi / 180));
}

}  // namespace

std::vector<Vec2> Mirrored(std::vector<Vec2> half) {
  // Going back down from the highest point keeps the order counterclockwise. Points on the axis
  // aren't repeated: the heart's 7 points become 12.
  for (size_t i = half.size(); i-- > 0;)
    if (half[i].x > 0) half.push_back({-half[i].x, half[i].y});
  return half;
}

std::vector<Vec2> Scaled(std::vector<Vec2> outline, float aside, float up) {
  for (Vec2& point : outline) point *= Vec2(aside, up);
  return outline;
}

std::vector<Vec2> Heart() {
  return Mirrored(
      {{0, -1}, {.62f, -.38f}, {.95f, .12f}, {.92f, .55f}, {.62f, .84f}, {.26f, .78f}, {0, .48f}});
}

std::vector<Vec2> MapleLeaf() {
  return Mirrored({{.05f, -1},
                   {.08f, -.55f},
                   {.60f, -.66f},
                   {.54f, -.30f},
                   {1, .08f},
                   {.70f, .18f},
                   {.80f, .58f},
                   {.40f, .40f},
                   {.22f, .66f},
                   {0, 1}});
}

std::vector<Vec2> CloverLeaves() {
  std::vector<Vec2> outline;
  for (float leaf = 0; leaf < 360; leaf += 90)
    outline.insert(outline.end(),
                   {At(leaf, .2f), At(leaf + 17, .94f), At(leaf + 45, .68f), At(leaf + 73, .94f)});
  return outline;
}

std::vector<Vec2> Star(int rays, float inner) {
  std::vector<Vec2> outline;
  // Tips and valleys take turns, from a tip at the top: 5 rays give 10 points, 36 degrees apart.
  for (int i = 0; i < 2 * rays; i++) outline.push_back(At(90 + 180.f * i / rays, i % 2 ? inner : 1));
  return outline;
}

std::vector<Vec2> Round(int corners) {
  std::vector<Vec2> outline;
  // Half a step aside: 4 corners lie at 45, 135, 225 and 315 degrees.
  for (int i = 0; i < corners; i++) outline.push_back(At(360 * (i + .5f) / corners, 1));
  return outline;
}

std::vector<Vec2> HalfDisc() {
  std::vector<Vec2> outline = {{1, -.02f}};  // the origin lies within it
  for (int i = 1; i < 6; i++) outline.push_back(At(30 * i, 1));
  outline.push_back({-1, -.02f});
  return outline;
}

}  // namespace models
