/*
 * Mixes two stored camera placements by the aspect of the main camera, so screens between the two
 * shapes get a placement in between.
 */
#include "Sources/game/Camera/CameraByAspectSettings.h"

#include "engine/render/Camera.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CameraByAspectSettings) {
  BASE(Component);
  FIELD(defaultCameraParameters);
  FIELD(cameraParameters_9x19);
}

::Ortavia::CameraParameters CameraByAspectSettings::GetCameraParametersByCurrentAspect() const {
  constexpr float usual = 9.f / 16, longest = 9.f / 19;
  // With no main camera the aspect counts as 9 to 16, which gives the default parameters.
  float aspect = Camera::Main() ? Camera::Main()->Aspect() : usual;
  // The range runs downwards, as longer screens have a smaller aspect: 9 to 18 is 0.5, and (0.5625
  // - 0.5) / (0.5625 - 0.4737) gives about 0.70 of the way to the long placement.
  return ::Ortavia::CameraParameters::Lerp(defaultCameraParameters, cameraParameters_9x19,
                                           InverseLerp(usual, longest, aspect));
}

}  // namespace Ortavia::Velodash
