// Flat pictures in their order, on top of the 3D picture or in a texture.
#pragma once

#include <array>
#include <functional>

#include "engine/core/Maths.h"

namespace engine {

class PainterRun;
class RenderTexture;
class Texture;

/// Places are in units of its own, (0, 0) at the lower left. Quads that follow each other with the same
/// texture are drawn at once. Textures must live until the picture is drawn.
class Painter {
 public:
  /// Called for every picture of the screen, after the cameras, in the order of registration. From a static
  /// initialiser in the room's source:
  ///   const bool hooked = Painter::OnScreen([](Painter& painter) { Canvas::PaintAll(painter); });
  static bool OnScreen(void (*paint)(Painter& painter));
  /// Draws into a texture now. Without a picture, `paint` isn't called.
  static void Paint(RenderTexture& target, Vec2 size, const std::function<void(Painter& painter)>& paint);

  /// How many units the screen or the texture has; its pixels until it is set.
  void SetSize(Vec2 size);
  Vec2 Size() const;
  Vec2 PixelSize() const;  // of the real window or texture

  /// Four corners from the lower left, clockwise, with their texture coordinates. Without a texture: plain
  /// colour.
  void Quad(const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& uv, Color tint,
            const Texture* texture);
  void Quad(const Rect& place, Color tint, const Texture* texture = nullptr, const Rect& uv = {0, 0, 1, 1});

  /// Stretches the middle and keeps the borders: `border` is left, bottom, right, top, in units of the place
  /// and as shares of the texture.
  void NineSlice(const Rect& place, Vec4 border, Vec4 uvBorder, Color tint, const Texture* texture);

  /// For the next quads; nothing is seen outside.
  void SetClip(const Rect& clip);
  void ClearClip();

 private:
  friend class PainterRun;
  explicit Painter(PainterRun& run) : run_(run) {}
  PainterRun& run_;
};

}  // namespace engine
