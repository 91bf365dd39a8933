// The root of a level: its road, where the race starts and ends, and what lies on the track.
#pragma once

#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Track/RaceTrackAreaModifiers.h"
#include "Sources/game/Track/RoadSlice.h"
#include "engine/assets/Handle.h"
#include "engine/core/Static.h"
#include "engine/scene/Component.h"

namespace engine {
class Texture;
}

namespace Ortavia::Velodash {

class CameraByAspectSettings;
class LevelCollectablesBalance;
class PerLayerCullingConfig;
class RoadSlicesMap;

class LevelPrefabConfig final : public engine::Component {
 public:
  engine::Ref<CameraByAspectSettings> m_FinishCameraPositionRef;
  engine::Ref<PerLayerCullingConfig> m_PerLayerCullingConfig;           // unset: every layer is seen alike
  float normalizedTrackStartPoint = 0, normalizedTrackFinishPoint = 1;  // shares of the track
  bool m_RaceTrackIsLooped = false;
  bool m_MergeStartWithFinish = false;  // the cars start on the finish line
  std::vector<engine::Ref<RaceTrackAreaModifierBase>> raceTrackAreaModifiers;
  Velodash::CarsFinishingAnimationParametesOverride carsFinishingAnimationParametesOverride;
  std::vector<RoadSlice> roadSlices;
  engine::Ref<LevelCollectablesBalance> _levelCollectablesBalance;

  /// Puts a level in the place of the current one, which goes in the next frame. The task fails when there is
  /// no such template.
  static engine::Task<engine::Ref<LevelPrefabConfig>> LoadAsync(std::string name);
  /// Unset before the first level.
  static const engine::Ref<LevelPrefabConfig>& Current() { return *s_Current; }

  /// Unset when the level has no road.
  const engine::Ref<Velodash::RoadSlicesMap>& RoadSlicesMap();
  float TrackLength() { return RoadSlicesMap() ? TrackLengthOf(*m_RoadSlicesMap) : 0; }
  float TrackFinishPointDistanceFromStart() { return normalizedTrackFinishPoint * TrackLength(); }
  float TrackStartPointDistanceFromStart() { return normalizedTrackStartPoint * TrackLength(); }
  bool IsRaceTrackLooped() const { return m_RaceTrackIsLooped; }
  bool IsStartAndFinishMerged() const { return m_MergeStartWithFinish; }

 protected:
  void OnStart() override;
  void OnDisable() override;

 private:
  static float TrackLengthOf(const Velodash::RoadSlicesMap& map);
  engine::Task<> FillCollectables();
  static engine::Task<> DestroyOnNextFrame(engine::Ref<engine::SceneObject> root);
  void CalculateAndAssignTrackShadowMap();

  inline static engine::Static<engine::Ref<LevelPrefabConfig>> s_Current;
  inline static engine::Static<engine::Handle<engine::SceneObject>> currentAssetHandle_;
  engine::Ref<Velodash::RoadSlicesMap> m_RoadSlicesMap;
  REFLECTED(LevelPrefabConfig);
};

/// A picture, one pixel high, of how dark it is along the track: roads and cars read it by their distance
/// from the start.
struct RaceTrackShadowMapBakingUtility {
  static engine::Ref<engine::Texture> CalculateShadowMap(const RoadSlicesMap& roadSlicesMap,
                                                         const std::vector<engine::Ref<ShadowArea>>& areas);
};

/// The ground that wheels find: the road's slices, and a bit more at both sides. Stands on the layer "Road",
/// below the level's root. Where a slice is a cliff there is none.
class RoadCollider final : public engine::Component {
 public:
  float margin = 1.5f;  // metres

 protected:
  void OnCreate() override;
  REFLECTED(RoadCollider);
};

namespace The {
engine::Ref<class LevelPrefabConfig> LevelPrefabConfig();
}

}  // namespace Ortavia::Velodash
