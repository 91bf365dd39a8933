/*
 * Passes the number of zombies still to be hit from the level's model to the rolling counter.
 * Changes are gathered as they come and handed over in OnUpdate, with one hit animation for a
 * frame however many there were.
 */
#include "Sources/game/SpecialLevels/UI/ZombieModeGameScreenUI.h"

#include "Sources/game/SpecialLevels/UI/ZombieCounter.h"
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
  zombiesHitCounter->SetValue(model->LeftZombiesToKillCount());
  constexpr size_t mostInAStep = 32;
  // Room is taken here so that the push in the change handler needn't allocate for up to 32
  // changes between two frames.
  newCounts_.reserve(mostInAStep);
}
void Screen::OnDisable() {
  // Dropped before model is unset, since OnUpdate reads model whenever counts are waiting.
  newCounts_.clear();
  if (model) model->KilledZombiesCountChanged.Unsubscribe<&Screen::OnKilledZombiesCountChanged>(this);
  model = nullptr;
  ModeScreenUI::OnDisable();
}
void Screen::OnUpdate() {
  if (newCounts_.empty()) return;
  for (int count : newCounts_) zombiesHitCounter->SetValue(count);
  newCounts_.clear();
  if (model->ZombiesBloodEnabled) hitZombieAnimation->Play("Hit");
}

}  // namespace Ortavia::Velodash
