// The face of a boss, over his car.
#pragma once

#include "Sources/game/Screens/GameplayScreen/CarHUD.h"

namespace engine {
class SpriteRenderer;
}

namespace Ortavia::Velodash {

class CarBossHUD : public CarHUDBase {
 public:
  engine::Ref<engine::SpriteRenderer> bossImg;
  void UpdateObject(float) override {}  // it only keeps to its car

 protected:
  void OnBind() override;
  REFLECTED(CarBossHUD);
};

}  // namespace Ortavia::Velodash
