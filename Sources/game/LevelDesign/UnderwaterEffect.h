// Fog while the camera is under water.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class UnderwaterEffect final : public engine::Component {
 public:
  float underwaterLevel = 0;  // height in the world
  float fogEndDistance = 0;   // metres, deep below
  engine::Color underwaterFogColor;
  float lerpFactorAmount = 15;  // metres of sight that each metre of depth takes

 protected:
  void OnLateUpdate() override;

 private:
  engine::Color defaultFogColor;
  float defaultFogEndDistance = 0;
  bool defaultFogEnabled = false, underwaterEffectEnabled = false;
  REFLECTED(UnderwaterEffect);
};

}  // namespace Ortavia::Velodash
