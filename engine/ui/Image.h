// Pictures on the interface.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Sprite.h"

namespace engine {

class Texture;

/// A sprite in the graphic's colour, or a plain rectangle.
class Image : public Graphic, public LayoutSource {
 public:
  enum class Fill { None, Horizontal, Vertical, Radial };

  Ref<Sprite> sprite;
  Fill fill = Fill::None;
  float fillAmount = 1;         // 0..1; from the left, from below, or clockwise from the top
  bool preserveAspect = false;  // for pictures that don't stretch by parts

  /// As large as the sprite is drawn.
  void SetNativeSize();

  void Draw(CanvasPainter& painter) override;
  SizeWish Wish(int axis) override;

  REFLECTED(Image);
};

/// What a camera sees, or any other texture.
class RawImage : public Graphic {
 public:
  Ref<Texture> texture;
  Rect uvRect{0, 0, 1, 1};

  void Draw(CanvasPainter& painter) override;

  REFLECTED(RawImage);
};

}  // namespace engine
