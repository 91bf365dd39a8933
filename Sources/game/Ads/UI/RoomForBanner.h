// Lifts the lower edge of its rectangle above the banner, as long as there is one.
#pragma once

#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class RoomForBanner final : public engine::Component {
 protected:
  void OnLateUpdate() override;

 private:
  float height_ = 0;  // canvas units
  REFLECTED(RoomForBanner);
};

}  // namespace Ortavia::Velodash
