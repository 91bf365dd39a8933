// A car that gets between the camera and the player's would fill the picture.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class CarFadesBeforeCamera final : public engine::Component {
 public:
  engine::Vec2 distances{4, 5.2f};  // metres before the camera: where nothing is seen of it, and where all
  float most = 1;                   // share of its pixels that goes

 protected:
  void OnLateUpdate() override;

 private:
  float fade_ = 0;
  REFLECTED(CarFadesBeforeCamera);
};

}  // namespace Ortavia::Velodash
