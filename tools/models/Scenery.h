// Models that several tracks share. `far` asks for the version seen from over 100 m.
#pragma once

#include "tools/models/Piece.h"

namespace models {

void Palm(MeshBuilder& mesh, Random& random, float height, bool far);
void Cypress(MeshBuilder& mesh, Random& random, float height, bool far);
void StonePine(MeshBuilder& mesh, Random& random, float height, bool far);
/// A conifer in three skirts, snowed under or green.
void Spruce(MeshBuilder& mesh, Random& random, float height, int detail, bool snowy);
void Boulder(MeshBuilder& mesh, Random& random, float size, uint32_t low, uint32_t high);

/// A bridge of rock over the road. `size`: half its width, and its height.
void RockArch(MeshBuilder& mesh, Random& random, Vec2 size, uint32_t low, uint32_t high);

/// White or pale, with a flat roof of red tiles. `lit`: share of its windows with light behind them.
void House(MeshBuilder& mesh, Random& random, Vec3 size, bool far, float lit = 0);

/// A board across the road with the game's name.
struct GantryColors {
  uint32_t posts, board, letters;
  float glow;
};
void Gantry(PieceBuilder& piece, float along, const GantryColors& colors);
/// Signs that point through a bend. `direction` is 1 to the right.
void Chevron(PieceBuilder& piece, float along, int side, float direction, uint32_t board, uint32_t arrow,
             float glow);

/// 1 / radius of the road's bend here, positive to the right.
float BendAt(const Track& track, float along);
/// How much the sun shines on a slope beside the road that looks at it: -1 to 1.
float SunOnSlope(const Track& track, int side, float along, Vec3 sun);
struct SignColors {
  uint32_t board, arrow;
  float glow = 0;
};
/// Signs every 20 m outside of every bend that a driver has to steer through.
void BendSigns(PieceBuilder& piece, const SignColors& colors);

/// What carries the road of this piece where there is no ground beside it: deck, railings, and piers that
/// reach down to `foot` wherever they find a free place.
struct BridgeColors {
  uint32_t deck, rail, pier;
};
void Bridge(PieceBuilder& piece, float foot, const BridgeColors& colors);

struct WaterColor {
  float distance;  // metres from the camera, or beside the road's edge
  uint32_t color;
};
engine::Ref<engine::Mesh> MakeSea(const std::vector<WaterColor>& rings);
/// Level water beside this piece, as far as the ground there is free. `height`: above the sea.
void WaterBeside(PieceBuilder& piece, int side, float height, const std::vector<WaterColor>& columns);
/// A boat floating at height 0, its bow ahead. `size`: half its width, the height of its deck, half its
/// length.
void Hull(MeshBuilder& mesh, Vec3 size, uint32_t color, uint32_t deck);

/// A range of mountains or hills standing round the camera.
struct Range {
  float distance;
  int facets;  // all round
  float rough = .12f, foot = -60;
  std::function<float(float azimuth)> height;
  std::function<Vec3(Vec3 normal, float rise)> color;  // rise: 0 at the foot, 1 at the top
};
std::vector<engine::Ref<engine::Mesh>> MakeBackdrop(uint32_t seed, const std::vector<Range>& ranges);

}  // namespace models
