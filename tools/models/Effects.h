// Small things that every track needs.
#pragma once

#include "engine/render/Texture.h"
#include "tools/models/MeshBuilder.h"

namespace models {

/// The soft dark patch that holds a car to the road; by night it is the whole shadow.
engine::Ref<engine::Mesh> CarShadow();
/// The light that neon tubes under a car throw on the road, 3.4 by 6.2 m.
engine::Ref<engine::Texture> NeonGlow();
/// Thin streaks beside the camera, which looks along z. They fill 30 m and may follow each other.
engine::Ref<engine::Mesh> AirStreaks();
/// A box of 24 × 12 × 24 m full of flakes, for the shader of that name. A flake is one point with four
/// corners.
engine::Ref<engine::Mesh> Flakes();
/// A piece of what breaks, about as long as 1 m.
engine::Ref<engine::Mesh> Shard();
engine::Ref<engine::Mesh> Coin();
/// A cube with a question mark on each side.
engine::Ref<engine::Mesh> MysteryBox();
engine::Ref<engine::Mesh> TreasureChest();
engine::Ref<engine::Mesh> ChestBox();  // the same in two parts, for windows that open it
engine::Ref<engine::Mesh> ChestLid();
/// Round a car, for the shader of that name.
engine::Ref<engine::Mesh> Shield();
/// One of the three parts of a tornado, from the ground up; they turn at speeds of their own. Together 13 m.
engine::Ref<engine::Mesh> Whirl(int part);
/// Half a ring over a car, from its left to its right; the texture runs along it.
engine::Ref<engine::Mesh> Arch();

}  // namespace models
