/*
 * Mixes whole coordinates into repeatable numbers, blends those at the four corners around a
 * place, and sums such noise over octaves.
 */
#include "engine/render/Noise.h"

#include <cmath>
#include <cstdint>

namespace engine {

float Hash(int x, int y) {
  uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + 1013904223u;
  h = (h ^ h >> 13) * 1274126177u;
  return ((h ^ h >> 16) & 0xffffff) / 16777216.f;
}

float Noise(float x, float y, int period) {
  int column = int(std::floor(x)), row = int(std::floor(y));
  auto smooth = [](float t) { return t * t * (3 - 2 * t); };
  float u = smooth(x - column), v = smooth(y - row);
  auto at = [&](int i, int j) {
    // The remainder keeps its sign: with period 4, -1 stays -1, and adding 4 makes it 3.
    return Hash(((column + i) % period + period) % period, ((row + j) % period + period) % period);
  };
  float low = at(0, 0) + (at(1, 0) - at(0, 0)) * u, high = at(0, 1) + (at(1, 1) - at(0, 1)) * u;
  return low + (high - low) * v;
}

float Clouds(float x, float y, int octaves, int period) {
  float sum = 0, total = 0, weight = .5f;
  for (int i = 0; i < octaves; ++i, weight *= .5f, x *= 2, y *= 2) {
    sum += weight * Noise(x, y, period);
    total += weight;
    // The period doubles along with the coordinates, so the finer octaves repeat where the first
    // does.
    if (period < 1 << 20) period *= 2;
  }
  return sum / total;
}

}  // namespace engine
