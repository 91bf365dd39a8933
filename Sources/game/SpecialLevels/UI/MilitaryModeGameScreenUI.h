// Over the road of the military bases.
#pragma once

#include "Sources/game/Screens/GameplayScreen/ModeScreenUI.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Animator;
}
namespace Ortavia::UI {
class ProgressBarWidget;
}

namespace Ortavia::Velodash {

class CarMachineGunWeapon;

class MilitaryModeGameScreenUI : public ModeScreenUI {
 public:
  /// The level keeps it and counts.
  class Model : public UIWindowParameters {
   public:
    // Carries no number; listeners read the new count from the model.
    engine::Event<> DestroyedTargetsCountChanged;

    Model(int numberOfTargetsRequiredToDestroy, engine::Ref<CarMachineGunWeapon> machineGunWeapon)
        : numberOfTargetsRequiredToDestroy(numberOfTargetsRequiredToDestroy),
          machineGunWeapon_(std::move(machineGunWeapon)) {}
    int DestroyedTargetsCount() const { return destroyedTargetsCount_; }
    int LeftTargetsToDestroyCount() const {
      // Held at zero when more is destroyed than required: 12 of 10 gives 0, not -2.
      return std::max(0, numberOfTargetsRequiredToDestroy - destroyedTargetsCount_);
    }
    // Takes the new total, not an increase. It is stored before the event, so listeners already
    // read the new value. The event comes even if the count is the same, and the screen then plays
    // its "Hit" again.
    void SetDestroyedTargetsCount(int count) {
      destroyedTargetsCount_ = count;
      DestroyedTargetsCountChanged();
    }
    // May be unset; the screen checks it once, when it takes the model, and the gun's handlers
    // rely on that.
    const engine::Ref<CarMachineGunWeapon>& MachineGunWeapon() const { return machineGunWeapon_; }

   private:
    const int numberOfTargetsRequiredToDestroy;
    // Fixed for the model's life, so another gun needs a new model.
    const engine::Ref<CarMachineGunWeapon> machineGunWeapon_;
    int destroyedTargetsCount_ = 0;
  };

  // The widgets from here on are registered for reflection and used without null checks, so each
  // has to be assigned.
  engine::Ref<engine::Text> leftTargetsToDestroyTextField, machineGunAmmunitionAmountTextField;
  engine::Ref<engine::SceneObject> machineGunAmmunitionRanOutIndicator, machineGunAmmunitioDefaultIndicator;
  engine::Ref<engine::Animator> machineGunAmmunitionCollectAnimation;           // its state "Collect"
  engine::Ref<engine::Animator> leftTargetsToDestroyTextFieldChangedAnimation;  // its state "Hit"
  engine::Ref<UI::ProgressBarWidget> levelProgressBarUI;  // where the road ends, so does the mission

 protected:
  void OnEnable() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnDisable() override;

 private:
  void OnLevelProgressChanged(float progress);
  void Forget();
  void ShowTargetsLeft();
  void OnDestroyedTargetsCountChanged();
  void OnMachineGunAmountChanged();
  void OnAmmunitionCollected();
  // Unset from Forget until the next fitting parameters. The handlers that need it are reached
  // through listens_, which is cleared along with it.
  engine::Ref<Model> model;
  // Holds what is tied to the model and its gun; the race event is unsubscribed by hand in
  // OnDisable.
  engine::Subscriptions listens_;
  REFLECTED(MilitaryModeGameScreenUI);
};

}  // namespace Ortavia::Velodash
