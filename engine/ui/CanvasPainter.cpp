/*
 * Places a graphic's quads on the screen and fades them by the alpha of its groups. SetPlace must
 * come before the quads it is meant for, as they use the matrix, alpha and clip it leaves behind.
 */
#include "engine/ui/CanvasPainter.h"

namespace engine {

void CanvasPainter::SetPlace(const Mat4& toScreen, float unitsToScreen, float alpha, const Rect& clip) {
  toScreen_ = toScreen;
  alpha_ = alpha;
  painter_.SetClip(clip);
  float swollen = glm::length(Vec3(toScreen[1])) / unitsToScreen;
  pixelScale_ = canvasScale_;
  // Enlarged to 2, a graphic takes two steps and gets 2.25 times the canvas scale; up to 1.25, or
  // shrunk, it keeps that scale.
  for (float step = 1; step * 1.25f < swollen && step < 8; step *= 1.5f) pixelScale_ *= 1.5f;
}

void CanvasPainter::Quad(const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& uv, Color tint,
                         const Texture* texture) {
  std::array<Vec2, 4> placed;
  for (int i = 0; i < 4; ++i) placed[i] = Vec2(toScreen_ * Vec4(corners[i], 0, 1));
  tint.a *= alpha_;
  painter_.Quad(placed, uv, tint, texture);
}

void CanvasPainter::Quad(const Rect& r, Color tint, const Texture* texture, const Rect& uv) {
  // A picture's rows run from the top, the interface's from the bottom.
  float left = uv.x, right = uv.x + uv.width, top = uv.y, bottom = uv.y + uv.height;
  Quad({Vec2{r.x, r.y}, {r.x, r.y + r.height}, {r.x + r.width, r.y + r.height}, {r.x + r.width, r.y}},
       {Vec2{left, bottom}, {left, top}, {right, top}, {right, bottom}}, tint, texture);
}

}  // namespace engine
