// How far each layer of a track is seen: small things vanish before the road does.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace Ortavia::Velodash {

/// Stands on the root of a level, or below it.
class PerLayerCullingConfig final : public engine::Component {
 public:
  struct LayerCullInfo {
    std::string LayerName;  // for the reader
    float CullDistance = 0;
    REFLECTED(LayerCullInfo);
  };

  float DefaultCullDistance = 0;  // metres, as all; of layers that aren't listed
  float DistanceMultiplier = 1;
  bool UseSphericalCulling = false;               // around the camera instead of along its axis
  std::vector<LayerCullInfo> LayerCullInfoArray;  // by the layers' numbers

  /// The farthest layer is as far as the camera sees. Distances nearer than it sees at all are corrected.
  void ApplyCurrentSettings(engine::Camera& camera);

 private:
  REFLECTED(PerLayerCullingConfig);
};

}  // namespace Ortavia::Velodash
