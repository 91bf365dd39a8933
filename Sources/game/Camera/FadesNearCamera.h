// What flies past the camera would fill the picture for a moment.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/OnlySeen.h"

namespace Ortavia::Velodash {

/// By its distance, not by time: at full speed it is there within three frames.
class FadesNearCamera final : public engine::Component, public engine::OnlySeen {
 public:
  float whole = 7, gone = 5;  // metres from the camera; the player's car is 8 m away

 protected:
  void OnLateUpdate() override;

 private:
  float fade_ = 0;
  REFLECTED(FadesNearCamera);
};

}  // namespace Ortavia::Velodash
