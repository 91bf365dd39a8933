/*
 * Replaces the current level with a newly loaded one and prepares what its road slices and area
 * modifiers give: the slices map, a shadow texture for the shaders and a collision mesh.
 * `LoadAsync` clears away the old level, loads and instantiates the new one, and then bakes the
 * shadows. The slices map is built when first asked for and dropped on disable. Collectables are
 * filled separately, after the level starts.
 */
#include "Sources/game/Track/LevelPrefabConfig.h"

#include <algorithm>

#include "Sources/game/Camera/CameraByAspectSettings.h"
#include "Sources/game/Collectables/Core/CollectablesController.h"
#include "Sources/game/Collectables/Core/ICollectableAvailabilityProvider.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/PerLayerCullingConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/assets/Assets.h"
#include "engine/physics/MeshCollider.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(LevelPrefabConfig) {
  BASE(Component);
  FIELD(m_FinishCameraPositionRef);
  FIELD(m_PerLayerCullingConfig);
  FIELD(normalizedTrackStartPoint);
  FIELD(normalizedTrackFinishPoint);
  FIELD(m_RaceTrackIsLooped);
  FIELD(m_MergeStartWithFinish);
  FIELD(raceTrackAreaModifiers);
  FIELD(carsFinishingAnimationParametesOverride);
  FIELD(roadSlices);
  FIELD(_levelCollectablesBalance);
}
REFLECT(RoadCollider) {
  BASE(Component);
  FIELD(margin);
}

Ref<LevelPrefabConfig> The::LevelPrefabConfig() { return Velodash::LevelPrefabConfig::Current(); }

// Takes the reference by value, so the coroutine itself keeps the object while it waits for the
// frame.
Task<> LevelPrefabConfig::DestroyOnNextFrame(Ref<SceneObject> root) {
  co_await NextFrame();
  root->SetActive(false);
  Destroy(root);
}

Task<Ref<LevelPrefabConfig>> LevelPrefabConfig::LoadAsync(std::string name) {
  if (*s_Current) {  // it goes before the next one comes, or memory would have to hold both
    Ref<SceneObject> old = &(*s_Current)->sceneObject();
    *s_Current = nullptr;
    co_await DestroyOnNextFrame(old);
    co_await NextFrame();
    // Let go before the unused assets are freed, so that this coroutine does not hold on to the
    // old level.
    old = nullptr;
    Assets::FreeUnused();
  }
  // Stands outside the branch above because a load that failed for want of a `LevelPrefabConfig`
  // leaves no current level but still a handle to release.
  currentAssetHandle_->Release();
  Handle<SceneObject> handle = Assets::Load<SceneObject>(std::move(name));
  *currentAssetHandle_ = handle;
  Ref<SceneObject> made = co_await handle;
  co_await SpareTime();
  // The exchange empties `made`, so no reference to the template is left here when `FreeTemplate`
  // runs.
  Ref<SceneObject> level = Instantiate(std::exchange(made, nullptr));
  *s_Current = level->Get<LevelPrefabConfig>();
  if (!*s_Current) {
    // The instance is already in the scene, so it has to go before the throw; `*s_Current` stays
    // null.
    Destroy(level);
    throw Error(handle.Address() + " is no level: its root has no LevelPrefabConfig.");
  }
  Assets::FreeTemplate(handle.Address());  // the next track is another one
  (*s_Current)->CalculateAndAssignTrackShadowMap();
  co_return *s_Current;
}

// Stays null for a level without slices, so callers must check. After `OnDisable`, the next call
// builds the map again.
const Ref<RoadSlicesMap>& LevelPrefabConfig::RoadSlicesMap() {
  if (!m_RoadSlicesMap && !roadSlices.empty()) {
    m_RoadSlicesMap = New<Velodash::RoadSlicesMap>(roadSlices, raceTrackAreaModifiers, m_RaceTrackIsLooped);
  }
  return m_RoadSlicesMap;
}

float LevelPrefabConfig::TrackLengthOf(const Velodash::RoadSlicesMap& map) { return map.TrackLength(); }

void LevelPrefabConfig::OnStart() {
  if (Get<CollectablesController>()) FillCollectables().Forget();
}

Task<> LevelPrefabConfig::FillCollectables() {
  co_await Until([] { return bool(The::PlayedLevels()); }, Life());
  const Ref<ICollectableAvailabilityProvider> available = The::CollectableAvailabilityProvider();
  if (!available) co_return;
  auto collectables = Get<CollectablesController>();
  collectables->Setup(
      CollectableBank::Current(), available,
      _levelCollectablesBalance ? _levelCollectablesBalance->CollectablesCount() : CollectableCounts(),
      The::MiscLogger());
  collectables->FillPlacements();
}

void LevelPrefabConfig::OnDisable() { m_RoadSlicesMap = nullptr; }

void LevelPrefabConfig::CalculateAndAssignTrackShadowMap() {
  // With no slices there is no track to bake, and the global shader values stay as they were.
  if (!RoadSlicesMap()) return;
  std::vector<Ref<ShadowArea>> areas;
  for (const auto& modifier : raceTrackAreaModifiers) {
    if (auto area = As<ShadowArea>(modifier)) areas.push_back(area);
  }
  static const PropertyId shadowMap = "_RaceTrackShadowMap", trackLength = "_TrackLength";
  MaterialValues& globals = Material::Globals();
  globals.SetTexture(shadowMap, RaceTrackShadowMapBakingUtility::CalculateShadowMap(*RoadSlicesMap(), areas));
  globals.SetFloat(trackLength, TrackLength());
}

// Walks the track once from start to end, staying with one area until its end is reached. This
// relies on pixels being drawn by rising `x` and on areas listed in track order: `next` rises
// whenever one ends, and entries before it are not looked at again. Where two overlap, the one
// found first wins until it ends.
Ref<Texture> RaceTrackShadowMapBakingUtility::CalculateShadowMap(const RoadSlicesMap& map,
                                                                 const std::vector<Ref<ShadowArea>>& areas) {
  // A single pixel still gives the shaders a texture to read.
  if (areas.empty()) return Texture::Draw(1, 1, [](int, int) { return Color(); });
  // Two pixels for each unit of length: a track of 1500 gets 3000, unless the largest texture size
  // is smaller.
  int width = std::min(int(map.TrackLength() * 2), Texture::largestSize);
  size_t next = 0;
  Ref<ShadowArea> current;
  return Texture::Draw(width, 1, [&](int x, int) {
    // A fraction from 0 to just below 1: pixel 750 of 3000 is 0.25.
    float percent = float(x) / width;
    if (current) {
      if (percent < current->AreaEndPercent()) return current->SampleShadowColor(percent);
      current = nullptr;
      ++next;
    }
    for (size_t i = next; i < areas.size() && !current; ++i) {
      // The second test matters: an area taken at or past its end would be dropped at the next
      // pixel and push `next` up too early.
      if (areas[i]->IsInTheArea(percent) && percent < areas[i]->AreaEndPercent()) current = areas[i];
    }
    return Color{1, 1, 1, 0};
  });
}

// Builds one strip of triangles along the road, with a row of seven vertices for each slice. The
// level's slices must be filled in by then, and each needs at least seven points, or `at` throws.
void RoadCollider::OnCreate() {
  auto level = GetInParents<LevelPrefabConfig>(true);
  if (!level) throw Error("A road collider belongs below the root of a level.");
  std::vector<Vec3> vertices;
  std::vector<uint32_t> indices;
  constexpr uint32_t columns = 7;
  vertices.reserve(level->roadSlices.size() * columns);
  indices.reserve(level->roadSlices.size() * columns * 6);
  for (size_t i = 0; i < level->roadSlices.size(); ++i) {
    const RoadSlice& slice = level->roadSlices[i];
    auto first = uint32_t(vertices.size());
    for (uint32_t k = 0; k < columns; ++k) {
      // Only the two outer columns move, so the margin widens the road on both sides and leaves
      // its inner shape alone.
      float outward = k == 0 ? -margin : k + 1 == columns ? margin : 0;
      vertices.push_back(transform().PointToLocal(slice.points.at(k).position + slice.right * outward));
    }
    // A cliff leaves a gap up to the next slice. Its vertices are still added, so `first -
    // columns` is the previous row in every case.
    if (i == 0 || level->roadSlices[i - 1].isCliff) continue;
    for (uint32_t k = 0; k + 1 < columns; ++k) {
      uint32_t a = first - columns + k, b = first + k;
      // Two triangles for each quad: slice 1 with k = 0 has a = 0 and b = 7, giving (0, 7, 1) and
      // (1, 7, 8). The order of the corners decides which side the faces look to, so keep it the
      // same in both.
      indices.insert(indices.end(), {a, b, a + 1, a + 1, b, b + 1});
    }
  }
  sceneObject().Add<MeshCollider>()->SetMesh(std::move(vertices), std::move(indices));
}

}  // namespace Ortavia::Velodash
