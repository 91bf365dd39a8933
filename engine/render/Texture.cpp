/*
 * Keeps pictures in memory and notes what the graphics card has yet to get. Resizing and writing
 * pixels go through Resize and SetPixels, which mark the touched rows, raise the change count and
 * forget the cached opacity. GpuTexture later reads those marks, uploads the rows and resets them.
 * A final texture gives up its pixels after that upload, and one that is drawn into has none, so
 * whatever reads or writes pixels checks for them first.
 */
#include "engine/render/Texture.h"

#include <png.h>

#include "engine/assets/Assets.h"
#include "engine/core/Static.h"
#include "engine/render/gl/Gpu.h"

namespace engine {

REFLECT(Texture) { BASE(Asset); }
REFLECT(RenderTexture) { BASE(Texture); }

namespace {

const bool loads = Assets::AddLoader<Texture>({".png"}, [](const std::filesystem::path& file) -> Ref<Asset> {
  return Texture::FromFile(file.string());
});

void Require(const std::vector<uint8_t>& pixels) {
  if (pixels.empty()) throw StateError("The texture has no pixels of its own.");
}

uint8_t Byte(float x) { return uint8_t(std::clamp(x, 0.f, 1.f) * 255 + .5f); }

}  // namespace

Texture::Texture() = default;
Texture::~Texture() = default;

// The format must be set before Resize, which takes the bytes per pixel from it.
Texture::Texture(int width, int height, Format format) : format_(format) { Resize(width, height); }

void Texture::Resize(int width, int height) {
  if (width < 0 || height < 0 || width > largestSize || height > largestSize) {
    throw RangeError("A texture can't have " + std::to_string(width) + " × " + std::to_string(height) +
                     " pixels.");
  }
  width_ = width, height_ = height;
  if (!isDrawnInto_) pixels_.assign(size_t(width) * height * BytesPerPixel(), 0);
  changedFrom_ = 0, changedTo_ = height;
  ++changes_;
  opaque_.reset();
}

// Looks at the last byte of each pixel, so at 3, 7, 11 with four bytes and at every one with a
// single byte, and stops at the first below 255. Without pixels the answer is false.
bool Texture::IsOpaque() const {
  if (!opaque_) {
    opaque_ = !pixels_.empty();
    const size_t bytes = size_t(BytesPerPixel());
    for (size_t i = bytes - 1; i < pixels_.size() && *opaque_; i += bytes) opaque_ = pixels_[i] == 255;
  }
  return *opaque_;
}

Ref<Texture> Texture::FromFile(const std::string& path) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  auto check = [&](int ok) {
    if (ok) return;
    std::string reason = image.message;
    png_image_free(&image);
    throw Error(path + " can't be read: " + reason);
  };
  check(png_image_begin_read_from_file(&image, path.c_str()));
  image.format = PNG_FORMAT_RGBA;
  // Checked before the texture is made: Resize would throw too, but without freeing what libpng
  // holds.
  if (image.width > unsigned(largestSize) || image.height > unsigned(largestSize)) {
    png_image_free(&image);
    throw Error(path + " can't be read: a side is longer than " + std::to_string(largestSize) + " pixels");
  }
  auto texture = New<Texture>(int(image.width), int(image.height));
  check(png_image_finish_read(&image, nullptr, texture->pixels_.data(), 0, nullptr));
  // Once uploaded, PixelAt, Save and SetPixels will throw for this texture.
  texture->SetFinal();
  texture->IsOpaque();  // looked at here, where mostly a worker does it
  return texture;
}

void Texture::Save(const std::string& path) const {
  Require(pixels_);
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = width_, image.height = height_;
  image.format = PNG_FORMAT_RGBA;
  if (!png_image_write_to_file(&image, path.c_str(), 0, pixels_.data(), 0, nullptr))
    throw Error(path + " can't be written: " + image.message);
}

Ref<Texture> Texture::Draw(int width, int height, const std::function<Color(int x, int y)>& colorAt) {
  auto texture = New<Texture>(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) texture->SetPixel(x, y, colorAt(x, y));
  return texture;
}

const Ref<Texture>& Texture::White() {
  static Static<Ref<Texture>> white;
  if (!*white) *white = Draw(1, 1, [](int, int) { return Color(); });
  return *white;
}

Color Texture::PixelAt(int x, int y) const {
  if (x < 0 || y < 0 || x >= width_ || y >= height_) throw RangeError("There is no such pixel.");
  Require(pixels_);
  const uint8_t* p = pixels_.data() + (size_t(y) * width_ + x) * 4;
  return {p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, p[3] / 255.f};
}

void Texture::SetPixel(int x, int y, Color color) {
  const uint8_t pixel[4] = {Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a)};
  SetPixels(x, y, 1, 1, pixel);
}

void Texture::SetPixels(int x, int y, int width, int height, const uint8_t* pixels, int stride) {
  if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > width_ || y + height > height_) {
    throw RangeError("That part reaches out of the texture.");
  }
  // An empty part is no error, even where there are no pixels.
  if (!width || !height) return;
  Require(pixels_);
  opaque_.reset();
  ++changes_;
  size_t row = size_t(width) * BytesPerPixel();
  for (int i = 0; i < height; ++i) {
    std::memcpy(&pixels_[(size_t(y + i) * width_ + x) * BytesPerPixel()],
                pixels + i * (stride ? stride : row), row);
  }
  // After an upload the range is 0..0, and taking the minimum with that would send all rows from
  // the top, so a clean range is replaced. Otherwise it grows to hold both: 10..20 and 40..45
  // become 10..45.
  bool clean = changedFrom_ >= changedTo_;
  changedFrom_ = clean ? y : std::min(changedFrom_, y);
  changedTo_ = clean ? y + height : std::max(changedTo_, y + height);
}

void Texture::SetWrapMode(Wrap wrap) {
  // Or-ed, so that setting the same value again doesn't drop a change that still waits for the
  // card.
  settingsChanged_ |= wrap_ != wrap;
  wrap_ = wrap;
}
void Texture::SetSmooth(bool smooth) {
  settingsChanged_ |= smooth_ != smooth;
  smooth_ = smooth;
}
void Texture::SetShrinks(bool shrinks) {
  settingsChanged_ |= shrinks_ != shrinks;
  shrinks_ = shrinks;
}

// The default constructor runs first and marks it as drawn into, so that Resize allocates no
// pixels.
RenderTexture::RenderTexture(int width, int height) : RenderTexture() { Resize(width, height); }

}  // namespace engine
