/*
 * Turns the layer distances of a level into a camera's clipping and culling settings. A call first
 * repairs the distances and the multiplier in the component itself, so the corrections remain for
 * later calls, and then hands the scaled results to the camera.
 */
#include "Sources/game/Track/PerLayerCullingConfig.h"

#include <algorithm>

#include "engine/render/Camera.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float beyondNearClip = 0.01f;

REFLECT(PerLayerCullingConfig::LayerCullInfo) {
  FIELD(LayerName);
  FIELD(CullDistance);
}
REFLECT(PerLayerCullingConfig) {
  BASE(Component);
  FIELD(DefaultCullDistance);
  FIELD(DistanceMultiplier);
  FIELD(UseSphericalCulling);
  FIELD(LayerCullInfoArray);
}

void PerLayerCullingConfig::ApplyCurrentSettings(Camera& camera) {
  std::array<float, 32> distances;
  const float nearest = camera.NearClip() + beyondNearClip;
  auto lift = [&](float& distance) {
    if (distance < camera.NearClip()) distance = nearest;
  };
  lift(DefaultCullDistance);
  // Needs the default lifted already, since layers beyond the end of the list take it. Entries
  // past the 32nd are dropped.
  LayerCullInfoArray.resize(distances.size(), {.CullDistance = DefaultCullDistance});
  for (LayerCullInfo& layer : LayerCullInfoArray) lift(layer.CullDistance);
  auto [shortest, longest] = std::ranges::minmax(LayerCullInfoArray, {}, &LayerCullInfo::CullDistance);
  // With nearest at 0.31, a shortest distance of 0.5 and a multiplier of 0.5 give 0.25, so the
  // multiplier becomes 0.62 for all layers alike.
  if (shortest.CullDistance * DistanceMultiplier < nearest) {
    DistanceMultiplier = nearest / shortest.CullDistance;
  }
  std::ranges::transform(LayerCullInfoArray, distances.begin(),
                         [&](const LayerCullInfo& layer) { return layer.CullDistance * DistanceMultiplier; });
  camera.SetClip(camera.NearClip(), longest.CullDistance * DistanceMultiplier);
  camera.SetLayerDistances(distances);
  camera.SetSphericalCulling(UseSphericalCulling);
}

}  // namespace Ortavia::Velodash
