/*
 * Shows how many zombies are left to kill. The window parameters double as the model: the screen
 * subscribes to them when they are applied, refreshes the counter when the count changes, and lets
 * go of them when disabled.
 */
#include "Sources/game/UI/Windows/GameplayScreen/ZombieModeGameScreenUI.h"

#include "Sources/game/UI/Windows/GameplayScreen/ZombieCounter.h"
#include "engine/animation/Animator.h"

namespace Ortavia::Velodash {

REFLECT(ZombieModeGameScreenUI) {
  BASE(ModeScreenUI);
  FIELD(zombiesHitCounter);
  FIELD(hitZombieAnimation);
}

using Screen = ZombieModeGameScreenUI;

void Screen::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  ModeScreenUI::ApplyWindowParameters(parameters);
  model = engine::As<Model>(parameters);
  if (!model) return;
  model->KilledZombiesCountChanged.Subscribe<&Screen::OnKilledZombiesCountChanged>(this);
  // The event tells only of changes, so the first number is set here.
  zombiesHitCounter->SetValue(model->LeftZombiesToKillCount());
}
void Screen::OnDisable() {
  if (model) model->KilledZombiesCountChanged.Unsubscribe<&Screen::OnKilledZombiesCountChanged>(this);
  model = nullptr;
  ModeScreenUI::OnDisable();
}
void Screen::OnKilledZombiesCountChanged() {
  zombiesHitCounter->SetValue(model->LeftZombiesToKillCount());
  if (model->ZombiesBloodEnabled) hitZombieAnimation->Play("Hit");
}

}  // namespace Ortavia::Velodash
