// How a graphic draws itself: in its own units, wherever it stands.
#pragma once

#include "engine/render/Painter.h"
#include "engine/render/Texture.h"

namespace engine {

class CanvasPainter {
 public:
  /// `canvasScale`: pixels of the picture for a unit of the canvas that is drawn.
  CanvasPainter(Painter& painter, float canvasScale) : painter_(painter), canvasScale_(canvasScale) {}

  /// For the next quads.
  void SetPlace(const Mat4& toScreen, float unitsToScreen, float alpha, const Rect& clip);

  /// Without a texture: plain colour.
  void Quad(const Rect& place, Color tint, const Texture* texture = nullptr, const Rect& uv = {0, 0, 1, 1});
  /// Any four corners, from the lower left, clockwise.
  void Quad(const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& uv, Color tint,
            const Texture* texture);

  /// At how many pixels a unit the graphic should draw its picture. It grows in steps, so that a thing that
  /// swells or shrinks isn't drawn anew in every frame.
  float PixelScale() const { return pixelScale_; }

 private:
  Painter& painter_;
  Mat4 toScreen_{1};
  float alpha_ = 1;
  float canvasScale_, pixelScale_ = 1;
};

}  // namespace engine
