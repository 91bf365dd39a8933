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
  void UpdateObject(float) override {}  // nothing about it changes in a race

 protected:
  void OnBind() override;
  void OnLateUpdate() override;
  REFLECTED(CarBossHUD);
};

}  // namespace Ortavia::Velodash
