// A picture for the interface: an SVG part or an image file.
#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Maths.h"

namespace engine {

class Texture;

/// A part says itself how it stretches: data-caps="left right" keeps the ends and stretches the middle,
/// data-slice="left top right bottom" keeps the corners. Its currentColor is whatever the layout gives it,
/// its other colours stay.
class Sprite final : public Asset {
 public:
  enum class Stretch { Whole, Caps, Slices };

  static Ref<Sprite> FromSvg(std::string text);
  static Ref<Sprite> FromTexture(Ref<Texture> texture);

  Vec2 Size() const { return size_; }  // in units
  Stretch Stretching() const { return stretch_; }
  /// Left, top, right, bottom, in units of Size.
  Vec4 Borders() const { return borders_; }
  /// An image file is tinted by the layout's colour.
  bool IsDrawing() const { return !texture_; }

  /// Drawn once for each size and colour, and remembered while there is room. The size is in pixels.
  /// Its pixels are there for who asks for them.
  const Texture& Draw(int width, int height, Color color, bool withPixels = false) const;

  ~Sprite() override;

 private:
  Vec2 size_{0};
  Stretch stretch_ = Stretch::Whole;
  Vec4 borders_{0};
  bool usesColor_ = false;
  std::string svg_;
  Ref<Texture> texture_;

  struct Drawn {
    int width, height;
    uint32_t color;
    int64_t lastFrame;
    Ref<Texture> texture;
  };
  mutable std::vector<Drawn> drawn_;
  void Forget(std::vector<Drawn>::iterator drawn) const;
  static void MakeRoom();
  REFLECTED(Sprite);
};

}  // namespace engine
