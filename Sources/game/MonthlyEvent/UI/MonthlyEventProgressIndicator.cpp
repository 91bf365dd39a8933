/*
 * Counts the tokens picked up since it was enabled and plays animations for tokens and steps.
 * OnEnable decides whether root is seen, resets the count and subscribes to the live events; each
 * token signal then raises the count and refreshes the text and marks. The season is asked for
 * anew each time instead of being kept.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventProgressIndicator.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash::MonthlyEvent {

using Indicator = MonthlyEventProgressIndicator;

REFLECT(MonthlyEventProgressIndicator) {
  BASE(Component);
  FIELD(root);
  FIELD(progressText);
  FIELD(x2TokensIndicators);
  FIELD(animator);
}

// Null without a service or a fitting current event, so callers have to check.
static engine::Ref<DefaultMonthlyEvent> CurrentSeason() {
  const auto& months = The::MonthlyEventService();
  return months ? engine::As<DefaultMonthlyEvent>(months->CurrentEvent()) : nullptr;
}

void Indicator::OnEnable() {
  const auto season = CurrentSeason();
  root->SetActive(season && season->IsActive() && !The::LevelChanger()->GetCurrentLevelConfig()->bossLevel);
  // Switching the component off and on again starts the count from 0.
  _collectedCollectables = 0;
  listens_.To<&Indicator::OnTokensProgressUpdated>(The::LiveEvents()->MonthlyEventTokensProgressUpdated,
                                                   this);
  listens_.To<&Indicator::PlayUnlockAnimation>(The::LiveEvents()->MonthlyEventStepUnlocked, this);
  UpdateUI();
}
void Indicator::OnDisable() {
  listens_.Clear();
  root->SetActive(false);
}

void Indicator::OnTokensProgressUpdated() {
  const auto season = CurrentSeason();
  // One signal is one token picked up: three plain ones and two while doubling is active make 7.
  _collectedCollectables += season && season->IsX2TokensActive() ? 2 : 1;
  UpdateUI();
  if (animator) animator->Play("Token");
}
void Indicator::PlayUnlockAnimation(const engine::Ref<MonthlyEvent>&, int) {
  if (animator) animator->Play("Step");
}

void Indicator::UpdateUI() {
  progressText->SetValue(std::to_string(_collectedCollectables));
  const auto season = CurrentSeason();
  // Without a season the count is still written, and the marks stay as they were.
  if (!season) return;
  for (const auto& mark : x2TokensIndicators) mark->SetActive(season->IsX2TokensActive());
}

}  // namespace Ortavia::Velodash::MonthlyEvent
