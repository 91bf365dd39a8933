// A level with nothing but a straight road along z, 1000 m long and 10 m wide.
#pragma once

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/ObstacleBounds.h"
#include "engine/json/Value.h"
#include "tests/Sources/game/GameContent.h"

namespace Ortavia::Velodash {

// Writes the level as JSON into a temporary folder, starts a Driver on it and leaves the
// constructor once the road is loaded, so a test can add obstacles at once.
class StraightRoad {
 public:
  explicit StraightRoad(bool looped = false)
      : game({.contentFolder =
                  GameContentWith(folder_.path, {{"Tracks/Straight.json", Level(looped).ToText(false)}})}) {
    UpdateLayersManager::Create(UpdatesSystem::Instance());
    auto level = LevelPrefabConfig::LoadAsync("Tracks/Straight");
    game.WaitUntil([&] { return level.Done(); }, "the road");
  }

  /// Its middle lies that far along the road, its sides so far from the middle of it.
  engine::Ref<ObstacleBounds> AddObstacle(float along, float left, float right, float length = 4,
                                          bool isLethal = true) {
    auto object = engine::SceneObject::Make("Obstacle");
    // It stays off while it is filled in, so that the bounds and flags are there when it is
    // activated.
    object->SetActive(false);
    object->transform().SetPosition({(left + right) / 2, 0, along});
    auto bounds = object->Add<ObstacleBounds>();
    // The middle and half the size, relative to the object: left -1 and right 3 put the object at
    // x = 1 with a half width of 2. The box stands on the road and is 1 m high.
    bounds->m_Bounds = {{0, 0.5f, 0}, {(right - left) / 2, 0.5f, length / 2}};
    bounds->m_IsLethal = bounds->m_IsStatic = isLethal;
    object->SetActive(true);
    game.Frames(2);
    return bounds;
  }

 private:
  static engine::json::Value Level(bool looped) {
    using engine::json::Value;
    Value slices = Value::Array();
    // With both ends included this makes 101 slices.
    for (int z = 0; z <= 1000; z += 10) {
      auto point = [&](float x) {
        return Value::Object({{"position", Value::Array({x, 0, z})}, {"lateralOffset", x}});
      };
      Value points = Value::Array();
      for (int i = -3; i <= 3; ++i) points.Add(point(float(i) * 5 / 3));
      slices.Add(Value::Object(
          {{"centerPoint", point(0)}, {"width", 10}, {"distanceFromStart", z}, {"points", points}}));
    }
    Value ground = Value::Object({{"name", "Ground"}, {"layer", "Road"}, {"RoadCollider", Value::Object()}});
    return Value::Object(
        {{"LevelPrefabConfig", Value::Object({{"m_RaceTrackIsLooped", looped}, {"roadSlices", slices}})},
         {"children", Value::Array({ground})}});
  }
  // Must stay above game: members are initialised in the order of their declaration, and game is
  // built from folder_.path. The folder also outlives the game this way.
  TemporaryFolder folder_;

 public:
  engine::Driver game;
};

}  // namespace Ortavia::Velodash
