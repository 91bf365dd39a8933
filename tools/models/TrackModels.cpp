/*
 * Draws half a sky by asking the caller's function for the colour in each pixel's direction.
 */
#include "tools/models/TrackModels.h"

namespace models {

engine::Ref<engine::Texture> PaintSky(const std::function<Vec3(float azimuth, float elevation)>& colorAt) {
  constexpr int width = 2048, height = 512;
  return engine::Texture::Draw(width, height, [&](int x, int row) {
    // Elevation grows upwards while rows count downwards: the last row lies just above -.1, row 0
    // just below 1.
    int y = height - 1 - row;
    float azimuth = ((x + .5f) / width - .5f) * pi, elevation = (y + .5f) / height * 1.1f - .1f;
    float dither = (Hash(x, y) - .5f) * 1.5f / 255;  // smooth gradients would show steps
    Vec3 c = colorAt(azimuth, elevation) + dither;
    return engine::Color{c.r, c.g, c.b, 0};
  });
}

}  // namespace models
