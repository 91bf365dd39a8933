// The bubble round a shielded car, with what is left of it.
#pragma once

#include "Sources/game/Boosters/BoosterEntityBase.h"
#include "engine/scene/Calls.h"

namespace engine {
class ParticleSystem;
class Renderer;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

class ShieldBoosterEntity final : public BoosterEntityBase {
 public:
  engine::Calls hitShieldEvent, shieldDrainedEvent, shieldTimerEndingEvent, shieldTimerRestoredEvent;
  engine::Ref<engine::Text> m_ShieldValueTextField;  // may be unset
  std::vector<engine::Ref<engine::ParticleSystem>> particlesToDisableIfNotGrounded;
  std::vector<engine::Ref<engine::SceneObject>> barObjects;
  float delayBeforeDestroy = 1;                                      // seconds
  std::vector<engine::Ref<engine::Renderer>> _progressBarRenderers;  // "_Arc1": degrees that are gone

  /// Without a template there is none.
  static engine::Ref<ShieldBoosterEntity> Make(const std::string& address, const engine::Ref<CarActor>& car,
                                               int boosterChargesLeft);
  void SetProgressValue(int boosterChargesLeft);
  /// After a hit.
  void ChangeProgressValue(int boosterChargesLeft);
  void ChangeTimerValue(float secondsLeft, float progress);
  void HideShield();
  /// Its end may still be seen.
  void DisposeWithDelay();

 protected:
  void OnGroundedChanged(bool isGrounded) override;

 private:
  void ShowText(std::string text);
  void SetBarShown(bool shown);
  void SetArcShown(bool shown);
  void DestroyObject();

  bool _shieldTimerTriggered = false;
  REFLECTED(ShieldBoosterEntity);
};

}  // namespace Ortavia::Velodash
