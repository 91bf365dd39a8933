// The road as a line through space, and the strips of road and ground along it.
#pragma once

#include <array>
#include <functional>
#include <vector>

#include "tools/models/MeshBuilder.h"
#include "tools/models/RoadPlan.h"

namespace models {

constexpr float pieceLength = 40;  // tracks are built, culled and swapped for far models in pieces

struct RoadSlice {
  Vec3 centre, forward, right, up;
};

/// What the road is made of: seven points from its left edge to its right one.
struct CrossSection {
  std::array<Vec3, 7> points;
  Vec3 up;
  float along;  // metres from the start
};

class Track {
 public:
  static constexpr float halfWidth = 5.5f;
  static constexpr float step = 2;

  Track() = default;
  /// `height`: of its start above the sea.
  Track(const RoadPlan& plan, float height);

  /// A loop goes on beyond its ends.
  RoadSlice At(float along) const;
  float Length() const { return (slices_.size() - 1) * step; }
  bool IsLooped() const { return looped_; }

  /// Metres beside the road's edge that no other stretch of it needs; 0 where it crosses over one.
  float Free(int side, float along) const;
  /// It crosses over another stretch, or nearly so: no ground beside it, but what carries it.
  bool IsBridge(float along) const { return Free(-1, along) < 2 || Free(1, along) < 2; }
  /// Whether a thing there would stand on, under or over another stretch than the one around `along`.
  bool IsOnOtherStretch(Vec3 place, float along, float margin = 3) const;
  CrossSection SectionAt(float along) const;

  /// On the road, which leans into its bends.
  Vec3 OnRoad(float along, float across, float height = 0) const;
  Mat4 PlaceOnRoad(float along, float across = 0) const;

  /// Beside the road the ground doesn't lean. `side` is -1 or 1, `out` counts from the road's edge.
  Vec3 Beside(int side, float along, float out, float height = 0) const;
  Mat4 PlaceBeside(int side, float along, float out, float height = 0, float turn = 0) const;
  Mat4 PlaceAcross(float along, float across, float height = 0, float turn = 0) const;

 private:
  float TrackDistance(float a, float b) const;
  void FindFreeGround();

  std::vector<RoadSlice> slices_;
  bool looped_ = false;
  std::vector<float> free_[2];  // to the left and right, every freeStep metres
};

/// The road as a strip; its texture coordinates are metres across and along. `own` is where its object
/// stands.
engine::Ref<engine::Mesh> RoadStrip(const std::vector<CrossSection>& sections, const Mat4& own);

/// Cross-section of the ground: the place out from the road's edge and the height that a nominal place gets.
using GroundShape = std::function<Vec2(int side, float out, float along)>;
using GroundColor = std::function<Vec3(int side, float out, float along, Vec3 normal, float height)>;

/// `columns` are the nominal places out from the road's edge.
void GroundStrip(MeshBuilder& mesh, const Track& track, float from, float step, int side,
                 std::vector<float> columns, const GroundShape& shape, const GroundColor& color);

}  // namespace models
