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
/// its other colours stay. One that has no others is drawn once for all colours. What is soft and large gets
/// fewer pixels by data-fineness="0.5".
class Sprite final : public Asset {
 public:
  enum class Stretch { Whole, Caps, Slices };

  static Ref<Sprite> FromSvg(std::string text);
  static Ref<Sprite> FromTexture(Ref<Texture> texture);

  Vec2 Size() const { return size_; }  // in units
  Stretch Stretching() const { return stretch_; }
  /// Left, top, right, bottom, in units of Size.
  Vec4 Borders() const { return borders_; }
  /// Whether what Draw gives is still to be tinted by the layout's colour: an image file, or white.
  bool IsTinted() const { return texture_ || coloring_ == Coloring::Only; }

  /// Drawn once for each size and colour, and remembered while there is room. The size is in pixels.
  /// Its pixels are there for who asks for them.
  const Texture& Draw(int width, int height, Color color, bool withPixels = false) const;

  /// Whatever no picture showed since the latest call is drawn anew when it is needed. That takes a window a
  /// few milliseconds.
  static void ForgetUnseen();

  ~Sprite() override;

 private:
  Vec2 size_{0};
  Stretch stretch_ = Stretch::Whole;
  Vec4 borders_{0};
  float fineness_ = 1;
  enum class Coloring { None, Some, Only } coloring_ = Coloring::None;  // how much of it is currentColor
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
  static bool ForgetOldest(int64_t unseenSince);  // a frame; false when all were seen
  static void MakeRoom();
  REFLECTED(Sprite);
};

}  // namespace engine
