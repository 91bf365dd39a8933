// Smooth chance that is the same everywhere, for textures and scenery.
#pragma once

namespace engine {

/// 0..1, without any likeness between neighbours.
float Hash(int x, int y = 0);
/// 0..1, smooth, with one value a unit. It repeats after `period` units.
float Noise(float x, float y, int period = 1 << 20);
/// Noise at several scales, each half as large and half as strong; mostly near the middle of 0..1.
float Clouds(float x, float y, int octaves, int period = 1 << 20);

}  // namespace engine
