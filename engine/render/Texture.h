// Pictures as cameras, materials and the interface use them.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Maths.h"

namespace engine {

class GpuTexture;

/// Rows run from the top down, and the texture coordinate (0, 0) is the upper left corner.
class Texture : public Asset {
 public:
  enum class Format {
    Color,  // red, green, blue, alpha, a byte each
    Cairo,  // as Cairo draws: 32-bit words of ARGB, the colours multiplied by alpha
    Alpha,  // a byte: white that is this opaque
  };
  enum class Wrap { Clamp, Repeat, Mirror };

  Texture();
  /// Cleared to zero.
  Texture(int width, int height, Format format = Format::Color);
  ~Texture() override;

  /// A PNG file. Throws an Error with the reason.
  static Ref<Texture> FromFile(const std::string& path);
  /// Drawn by code, a pixel a call.
  static Ref<Texture> Draw(int width, int height, const std::function<Color(int x, int y)>& colorAt);
  static const Ref<Texture>& White();  // one pixel
  /// As a PNG, from a Color texture. Throws an Error with the reason.
  void Save(const std::string& path) const;

  int Width() const { return width_; }
  int Height() const { return height_; }
  Format PixelFormat() const { return format_; }
  /// Bytes on the graphics card, its smaller copies included.
  size_t GpuSize() const { return size_t(width_) * height_ * BytesPerPixel() * (shrinks_ ? 4 : 3) / 3; }
  int BytesPerPixel() const { return format_ == Format::Alpha ? 1 : 4; }

  /// None of one that is drawn into, nor of a final one that was seen.
  std::span<const uint8_t> Pixels() const { return pixels_; }
  Color PixelAt(int x, int y) const;  // of a Color texture
  /// Nothing behind it can be seen.
  bool IsOpaque() const;
  /// Replaces a part. `stride` is the bytes from row to row; 0: they follow each other.
  void SetPixels(int x, int y, int width, int height, const uint8_t* pixels, int stride = 0);
  void SetPixel(int x, int y, Color color);  // of a Color texture
  /// A new size, cleared.
  void Resize(int width, int height);
  /// It won't change any more, so its pixels go once the graphics card has them.
  void SetFinal() { isFinal_ = true; }

  Wrap WrapMode() const { return wrap_; }
  void SetWrapMode(Wrap wrap);
  bool Smooth() const { return smooth_; }
  void SetSmooth(bool smooth);    // false: a pixel stays a square
  void SetShrinks(bool shrinks);  // keeps smaller copies, for what is seen from afar

  /// By a camera or a canvas.
  bool IsDrawnInto() const { return isDrawnInto_; }
  /// Grows whenever its pixels may have changed.
  uint32_t Changes() const { return changes_; }

  /// The longest side that every device takes.
  static constexpr int largestSize = 4096;

  /// What the graphics card has of it; made by the renderer.
  GpuTexture* Gpu() const { return gpu_.get(); }

 protected:
  friend class GpuTexture;
  int width_ = 0, height_ = 0;
  Format format_ = Format::Color;
  Wrap wrap_ = Wrap::Clamp;
  bool smooth_ = true, shrinks_ = false, isFinal_ = false, isDrawnInto_ = false;
  mutable std::vector<uint8_t> pixels_;
  // What changed since the card has seen it: rows from..to, and anything else.
  mutable int changedFrom_ = 0, changedTo_ = 0;
  mutable bool settingsChanged_ = true;
  mutable uint32_t changes_ = 0;
  mutable std::optional<bool> opaque_;  // unset: not looked at since it changed
  mutable std::unique_ptr<GpuTexture> gpu_;
  REFLECTED(Texture);
};

/// What a camera or a canvas draws into, to be shown elsewhere. It has no pixels of its own to read. A camera
/// does so only when something in its picture has changed.
class RenderTexture final : public Texture {
 public:
  RenderTexture() { isDrawnInto_ = true; }
  RenderTexture(int width, int height);

 private:
  friend class GpuTexture;
  friend class Picture;
  mutable uint64_t fingerprint_ = 0;  // of what it shows; 0: none
  REFLECTED(RenderTexture);
};

}  // namespace engine
