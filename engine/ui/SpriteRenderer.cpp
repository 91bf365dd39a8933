/*
 * Shows a sprite on a billboard by having it drawn at a fixed height and keeping the result as the
 * billboard's texture. SetSprite does the work; Activated calls it when there is a sprite but no
 * texture yet.
 */
#include "engine/ui/SpriteRenderer.h"

#include "engine/render/Texture.h"

namespace engine {

REFLECT(SpriteRenderer) {
  BASE(Billboard);
  FIELD(sprite);
  FIELD(resolution);
}

/// As materials want it: the colours are not multiplied by alpha.
static Ref<Texture> ForMaterials(const Texture& drawn) {
  auto texture = New<Texture>(drawn.Width(), drawn.Height());
  std::vector<uint8_t> pixels;
  if (drawn.PixelFormat() == Texture::Format::Alpha) {
    // Four times alpha is white multiplied by alpha; the division below makes it plain white
    // again.
    for (uint8_t alpha : drawn.Pixels()) pixels.insert(pixels.end(), 4, alpha);
  } else {
    pixels.assign(drawn.Pixels().begin(), drawn.Pixels().end());
  }
  for (size_t i = 0; i + 3 < pixels.size(); i += 4) {
    const int alpha = pixels[i + 3];
    // A red of 64 at alpha 128 becomes 127. At alpha 0 there is nothing to divide by.
    for (size_t channel = i; channel < i + 3 && alpha > 0; ++channel)
      pixels[channel] = uint8_t(std::min(255, pixels[channel] * 255 / alpha));
    // Cairo's pixels begin with blue in memory on little-endian machines.
    std::swap(pixels[i], pixels[i + 2]);
  }
  texture->SetPixels(0, 0, drawn.Width(), drawn.Height(), pixels.data());
  texture->SetShrinks(true);
  return texture;
}

void SpriteRenderer::SetSprite(const Ref<Sprite>& newSprite) {
  sprite = newSprite;
  texture = nullptr;
  if (!sprite) return;
  const Vec2 shape = sprite->Size();
  const Texture& drawn =
      sprite->Draw(int(float(resolution) * shape.x / shape.y), resolution, {1, 1, 1, 1}, true);
  texture = drawn.PixelFormat() == Texture::Format::Color ? Ref<Texture>(const_cast<Texture*>(&drawn))
                                                          : ForMaterials(drawn);
}

void SpriteRenderer::Activated() {
  Billboard::Activated();
  if (sprite && !texture) SetSprite(sprite);
}

}  // namespace engine
