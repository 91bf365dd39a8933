/*
 * Cuts a track into whole pieces and turns each into meshes. BuildPieces lets the caller fill a
 * PieceBuilder, then Finish joins the road with ground and water and builds all meshes for one
 * place, the middle of the piece.
 */
#include "tools/models/Piece.h"

namespace models {

Piece PieceBuilder::Finish() const {
  Mat4 place = track.PlaceOnRoad(from + pieceLength / 2);
  std::vector<CrossSection> sections;
  for (float along = 0; along <= pieceLength; along += 4) sections.push_back(track.SectionAt(from + along));
  return {from,
          place,
          Join({RoadStrip(sections, place), ground.Build(0, place), water.Build(0, place)}),
          near.Build(0, place),
          far.Build(0, place),
          walls.Build(0, place),
          air.Build(0, place)};
}

Stretch::Stretch(const Track& track, float share, int pieces)
    : from(std::round(track.Length() * share / pieceLength) * pieceLength), to(from + pieces * pieceLength) {}

std::vector<Piece> BuildPieces(const Track& track, uint32_t seed,
                               const std::function<void(PieceBuilder&)>& build) {
  std::vector<Piece> pieces;
  for (float from = 0; from + pieceLength <= track.Length(); from += pieceLength) {
    // The seed depends on where the piece begins, so a change to one piece leaves the random
    // numbers of the others alone.
    PieceBuilder piece(track, from, uint32_t(from) * 7 + seed);
    build(piece);
    pieces.push_back(piece.Finish());
  }
  return pieces;
}

}  // namespace models
