#pragma once

#include "Sources/Common/Values/CameraParameters.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

/// A place for the camera that fits the screen: one for 9 to 16 and wider, one for 9 to 19 and longer.
class CameraByAspectSettings final : public engine::Component {
 public:
  ::Ortavia::CameraParameters defaultCameraParameters, cameraParameters_9x19;
  ::Ortavia::CameraParameters GetCameraParametersByCurrentAspect() const;
  REFLECTED(CameraByAspectSettings);
};

}  // namespace Ortavia::Velodash
