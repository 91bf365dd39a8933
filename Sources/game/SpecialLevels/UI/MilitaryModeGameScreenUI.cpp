/*
 * Shows the targets left, the machine gun's ammunition and the progress along the road. The level
 * passes a Model as window parameters; the screen listens to it and to its gun, and reads the
 * current values anew at each event. Road progress comes from the race events instead and is
 * followed while the screen is enabled. Disabling drops the model, so parameters have to be
 * applied again before the counters move.
 */
#include "Sources/game/SpecialLevels/UI/MilitaryModeGameScreenUI.h"

#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/Weapons/CarMachineGunWeapon.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

REFLECT(MilitaryModeGameScreenUI) {
  BASE(ModeScreenUI);
  FIELD(leftTargetsToDestroyTextField);
  FIELD(machineGunAmmunitionAmountTextField);
  FIELD(machineGunAmmunitionRanOutIndicator);
  FIELD(machineGunAmmunitioDefaultIndicator);
  FIELD(machineGunAmmunitionCollectAnimation);
  FIELD(leftTargetsToDestroyTextFieldChangedAnimation);
  FIELD(levelProgressBarUI);
}

using Screen = MilitaryModeGameScreenUI;

void Screen::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  ModeScreenUI::ApplyWindowParameters(parameters);
  // The former model's subscriptions go first, or its events would still redraw this screen.
  Forget();
  model = engine::As<Model>(parameters);
  if (!model) return;
  listens_.To<&Screen::OnDestroyedTargetsCountChanged>(model->DestroyedTargetsCountChanged, this);
  // A model may come without a gun; the ammunition widgets then stay as they are.
  if (const auto& gun = model->MachineGunWeapon()) {
    listens_.To<&Screen::OnMachineGunAmountChanged>(gun->CurrentAmmunitionAmountChanged, this);
    listens_.To<&Screen::OnAmmunitionCollected>(gun->AmmunitionCollected, this);
    // The events tell of later changes, so the starting amount is drawn by hand, without an
    // animation.
    OnMachineGunAmountChanged();
  }
  ShowTargetsLeft();
}
void Screen::OnEnable() {
  ModeScreenUI::OnEnable();
  // Clears what the bar may still show from an earlier drive until the first event comes.
  OnLevelProgressChanged(0);
  The::RaceEvents()->LevelProgressChanged.Subscribe<&Screen::OnLevelProgressChanged>(this);
}
void Screen::OnDisable() {
  The::RaceEvents()->LevelProgressChanged.Unsubscribe<&Screen::OnLevelProgressChanged>(this);
  Forget();
  ModeScreenUI::OnDisable();
}
void Screen::Forget() {
  // Both go together: the handlers use the model without a check, so no subscription may outlast
  // it.
  listens_.Clear();
  model = nullptr;
}

void Screen::OnLevelProgressChanged(float progress) { levelProgressBarUI->SetNormalizedValue(progress); }
void Screen::ShowTargetsLeft() {
  leftTargetsToDestroyTextField->SetValue(std::to_string(model->LeftTargetsToDestroyCount()));
}
void Screen::OnDestroyedTargetsCountChanged() {
  ShowTargetsLeft();
  leftTargetsToDestroyTextFieldChangedAnimation->Play("Hit");
}
void Screen::OnMachineGunAmountChanged() {
  const int amount = model->MachineGunWeapon()->CurrentAmmunitionAmount();
  machineGunAmmunitionAmountTextField->SetValue(std::to_string(amount));
  // One of the two indicators is lit: at 0 the first, from 1 upwards the second.
  machineGunAmmunitionRanOutIndicator->SetActive(amount == 0);
  machineGunAmmunitioDefaultIndicator->SetActive(amount > 0);
}
void Screen::OnAmmunitionCollected() { machineGunAmmunitionCollectAnimation->Play("Collect"); }

}  // namespace Ortavia::Velodash
