// A track is made of pieces: 40 m of road with all that stands beside it.
#pragma once

#include "tools/models/Track.h"

namespace models {

struct Piece {
  float from = 0;
  Mat4 place{1};                        // where its object stands: on the middle of its road
  engine::Ref<engine::Mesh> surface;    // road, ground, water
  engine::Ref<engine::Mesh> near, far;  // what stands on it, in two levels of detail
  engine::Ref<engine::Mesh> walls;      // with a texture
  engine::Ref<engine::Mesh> air;        // light that hangs in it
};

/// Collects what stands along one piece of road.
class PieceBuilder {
 public:
  PieceBuilder(const Track& roadTrack, float start, uint32_t seed)
      : track(roadTrack), from(start), random(seed) {}

  /// Draws a model into both levels of detail from the same random numbers, so that the swap isn't seen.
  /// `draw` is called with (MeshBuilder&, Random&, bool far). Nothing where another stretch of the road runs.
  template <typename Draw>
  void Put(const Mat4& place, Draw draw) {
    if (place != Mat4(1) && track.IsOnOtherStretch(Vec3(place[3]), from + pieceLength / 2)) return;
    Random same = random;
    near.place = far.place = place;
    draw(near, random, false);
    draw(far, same, true);
    near.place = far.place = Mat4(1);
  }
  template <typename Draw>
  void PutNear(const Mat4& place, Draw draw) {
    if (place != Mat4(1) && track.IsOnOtherStretch(Vec3(place[3]), from + pieceLength / 2)) return;
    near.place = place;
    draw(near, random, false);
    near.place = Mat4(1);
  }

  Piece Finish() const;

  const Track& track;
  const float from;
  Random random;
  MeshBuilder ground, near, far, walls, water, air;
};

/// A part of the road with something of its own, in whole pieces.
struct Stretch {
  float from, to;  // metres

  /// Begins at this share of the track's length.
  Stretch(const Track& track, float share, int pieces);
  bool Holds(float along) const { return along >= from && along < to; }
};

/// Calls `build` for every piece of the track.
std::vector<Piece> BuildPieces(const Track& track, uint32_t seed,
                               const std::function<void(PieceBuilder&)>& build);

}  // namespace models
