/*
 * Drives two bars from the current season's normalized progress. The first refreshes itself: at
 * once on creation, then animated when it is enabled and when the experience amount changes. The
 * second waits for its owner, who calls SetPrevValue and then Refresh, so that it runs from the
 * old value to the new.
 */
#include "Sources/game/BattlePass/UI/BattlePassProgressBar.h"

#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/UI/Utils/Progress.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BattlePassProgressBar) {
  BASE(Component);
  FIELD(bar);
  FIELD(refreshBarDuration);
}
REFLECT(BattlePassProgressBarLevelCompleted) {
  BASE(Component);
  FIELD(bar);
  FIELD(refreshBarDuration);
}

/// Unset between seasons.
static Ref<BattlePassSeason> Season() {
  return The::BattlePassManager() ? The::BattlePassManager()->CurrentBattlePassSeason() : nullptr;
}

void BattlePassProgressBar::OnEnable() {
  listens_.To(The::BattlePassEvents()->BattlePassExperienceAmountChanged,
              {this, [this](int) { Refresh(refreshBarDuration); }});
  if (Season()) {
    Refresh(refreshBarDuration);
  } else {
    bar->SetValue(0);
  }
}

void BattlePassProgressBar::Refresh(float duration) {
  const Ref<BattlePassSeason> season = Season();
  if (!season) return;
  const float progress = season->CurrentNormalizedProgress();
  // The remembered value starts at -1, so a first progress of 0 still reaches the bar. A repeated
  // 0.4 stops here.
  if (std::exchange(prevNormalizedProgress, progress) == progress) return;
  if (progress == 0 || duration == 0) {
    bar->SetValue(progress);
  } else {
    bar->SetAnimated(progress, duration);
  }
}

void BattlePassProgressBarLevelCompleted::SetPrevValue(float value) { bar->SetValue(value); }

void BattlePassProgressBarLevelCompleted::Refresh() {
  const Ref<BattlePassSeason> season = Season();
  if (!season) return;
  // A stage just unlocked is shown as full: with progress at 0.1 the bar still runs to 1.
  bar->SetAnimated(season->IsStageJustUnlocked() ? 1 : season->CurrentNormalizedProgress(),
                   refreshBarDuration);
}

}  // namespace Ortavia::Velodash
