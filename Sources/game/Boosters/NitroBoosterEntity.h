// The flames of a nitro, and its time above the player's car.
#pragma once

#include "Sources/game/Boosters/BoosterEntityBase.h"
#include "engine/core/Maths.h"

namespace engine {
class ParticleSystem;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

class BoosterTimerInfoProvider;

// Countdown of the player's nitro, as an optional text and a bar. It is idle until Initialize
// gives it a timer and joins the update layer, and it leaves that layer by itself once the timer
// is inactive.
class NitroBoosterTimerHUD final : public LayerComponent {
 public:
  engine::Ref<engine::Text> m_TimerTextField;  // may be unset
  engine::Ref<engine::Transform> m_ProgressBarTransform, m_ProgressBarStart, m_ProgressBarEnd;

  void Initialize(engine::Ref<BoosterTimerInfoProvider> boosterTimerInfoProvider,
                  engine::Vec3 hudWorldInitPosition);
  void UpdateObject(float) override;

 protected:
  void OnCreate() override;

 private:
  // Null until Initialize; UpdateObject uses it unchecked, which is why the layer is joined only
  // after it is set.
  engine::Ref<BoosterTimerInfoProvider> boosterTimer;
  // Both are read from the scene in OnCreate. Updates replace only the x of the scale; y and z
  // stay as designed.
  engine::Vec3 progressBarPivot{0}, defaultProgressBarScale{1};
  float progressBarMaxScale = 1;
  REFLECTED(NitroBoosterTimerHUD);
};

class NitroBoosterEntity final : public BoosterEntityBase {
 public:
  engine::Ref<NitroBoosterTimerHUD> m_BoosterHUD;
  // Either may be unset, and that side then has no flame.
  engine::Ref<engine::ParticleSystem> m_NitroTrailLeft, m_NitroTrailRight;

  static engine::Ref<NitroBoosterEntity> Make(const std::string& address, const engine::Ref<CarActor>& car,
                                              const engine::Ref<BoosterTimerInfoProvider>& time);
  // Destroys the scene object, so drop the reference first.
  void Dispose();

 protected:
  void OnGroundedChanged(bool isGrounded) override;
  REFLECTED(NitroBoosterEntity);
};

/// A trigger that no nitro gets a car through.
class NitroBoosterCarTrigger final : public engine::Component {
 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  REFLECTED(NitroBoosterCarTrigger);
};

}  // namespace Ortavia::Velodash
