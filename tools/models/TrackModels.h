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
  struct Turning {                      // light that sweeps round
    std::string name;
    Vec3 place;
    engine::Ref<engine::Mesh> mesh;
    float speed;  // degrees a second
  };
  std::vector<Turning> turning;
  engine::Ref<engine::Texture> sky, walls;
  std::vector<Obstacle> obstacles;
  WarningColors portals;  // at its start and finish
};

TrackModels Coast();
TrackModels CoastNight();
TrackModels City();
TrackModels CityRain();
TrackModels Snow();
TrackModels SnowSun();
TrackModels Canyon();
TrackModels CanyonStorm();
TrackModels Forest();
TrackModels ForestMist();
TrackModels Harbour();
TrackModels DeadTown();
TrackModels DustBase();
TrackModels HarbourDusk();

/// Paints half a sky. `elevation` is the tangent of the height, so that the horizon lies at 0.
engine::Ref<engine::Texture> PaintSky(const std::function<Vec3(float azimuth, float elevation)>& colorAt);

}  // namespace models
