/*
 * Fills the season's button and decides whether it can be seen. The button copies the season's
 * state into its widgets when it is enabled and when a season starts; the container switches its
 * object on or off when a season starts or ends or the time is synced. Both drop their
 * subscriptions when disabled and read the state afresh when enabled, so changes in between aren't
 * lost.
 */
#include "Sources/game/BattlePass/UI/BattlePassProgressButton.h"

#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BattlePassProgressButton) {
  BASE(Component);
  FIELD(openBattlepassButton);
  FIELD(rewardAvailableIndicator);
  FIELD(textTimer);
  FIELD(textCaption);
  FIELD(progressRing);
}
REFLECT(BattlePassWidgetContainer) {
  BASE(Component);
  FIELD(_battlepassButtonGO);
}

using Button = BattlePassProgressButton;

void Button::OnCreate() { openBattlepassButton->Clicked.Subscribe<&Button::OnClicked>(this); }
void Button::OnClicked() { The::UIController()->ChangeScreenUITo<BattlePassScreenUI>(); }

void Button::OnEnable() {
  Refresh();
  listens_.To<&Button::Refresh>(The::BattlePassEvents()->BattlePassSeasonHasStarted, this);
}
void Button::OnDisable() {
  listens_.Clear();
  _timerController = nullptr;
}

void Button::Refresh() {
  const auto season = The::BattlePassManager()->CurrentBattlePassSeason();
  // Between seasons the widgets keep what they showed last.
  if (!season) return;
  rewardAvailableIndicator->SetActive(season->Claim().IsAnyNotClaimedRewardAvailable());
  // The index counts from 0, so season 0 reads "1".
  textCaption->SetValue(std::to_string(season->SeasonIndex() + 1));
  progressRing->fillAmount = season->CurrentNormalizedProgress();
  // Bound to this season's time, so a new season needs a new controller, which replaces the one
  // before.
  _timerController = New<UITimerController>(
      Bind<&Text::SetValue>(textTimer), Bind<&BattlePassSeasonTime::TimeSpanLeftSeasonTime>(&season->Time()),
      UITimerController::Configuration::DaysOrHours());
}

using Container = BattlePassWidgetContainer;

void Container::OnEnable() {
  BattlePassEvents& events = *The::BattlePassEvents();
  listens_.To<&Container::Refresh>(events.BattlePassSeasonHasStarted, this);
  listens_.To<&Container::Refresh>(events.BattlePassTimeWasSynced, this);
  listens_.To<&Container::Refresh>(events.BattlePassSeasonHasEnded, this);
  // The events tell only of changes, so the present state has to be read once here.
  Refresh();
}
void Container::Refresh() {
  _battlepassButtonGO->SetActive(The::BattlePassManager()->IsBattlePassUIAvailable());
}

}  // namespace Ortavia::Velodash
