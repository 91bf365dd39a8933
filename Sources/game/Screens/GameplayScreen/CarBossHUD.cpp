/*
 * Puts the current boss's avatar over his car when bound to it.
 */
#include "Sources/game/Screens/GameplayScreen/CarBossHUD.h"

#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/SpriteRenderer.h"

namespace Ortavia::Velodash {

REFLECT(CarBossHUD) {
  BASE(CarHUDBase);
  FIELD(bossImg);
}

void CarBossHUD::OnBind() { bossImg->SetSprite(BossFightHelper::CurrentBoss().Avatar); }
void CarBossHUD::OnLateUpdate() {
  // The base moves the view to the car first; then the face is hidden while the car fades before
  // the camera.
  CarHUDBase::OnLateUpdate();
  ViewHolder->SetActive(!IsCarBeforeCamera());
}

}  // namespace Ortavia::Velodash
