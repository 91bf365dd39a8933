// What the generator makes of a track. Its light, air and materials are content that people write.
#pragma once

#include "engine/render/Texture.h"
#include "tools/models/Obstacle.h"
#include "tools/models/Piece.h"

namespace models {

struct TrackModels {
  std::string name;  // "Coast"
  RoadPlan plan;
  Track track;
  std::vector<Piece> pieces;
  std::vector<engine::Ref<engine::Mesh>>
      backdrop;                         // mountains standing round the camera, an eighth of the circle each
  engine::Ref<engine::Mesh> sea;        // carried along with the camera, at height 0
  engine::Ref<engine::Mesh> landmarks;  // seen from afar, at fixed places
  engine::Ref<engine::Texture> sky, walls;
  std::vector<Obstacle> obstacles;
  WarningColors portals;  // at its start and finish
};

TrackModels Coast();
TrackModels City();
TrackModels Snow();
TrackModels Canyon();
TrackModels Forest();
TrackModels Harbour();

/// Paints half a sky. `elevation` is the tangent of the height, so that the horizon lies at 0.
engine::Ref<engine::Texture> PaintSky(const std::function<Vec3(float azimuth, float elevation)>& colorAt);

}  // namespace models
