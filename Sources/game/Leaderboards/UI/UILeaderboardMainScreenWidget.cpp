/*
 * Shows the time left in the season, a badge for waiting rewards and a tooltip shortly before the
 * end, and opens the leaderboard screen. Level and server events lead to UpdateVisibility, which
 * hides the object or refreshes the badge and asks for the ladder. The timer controller exists
 * only while the component is enabled; its updates write the texts and decide about the tooltip.
 */
#include "Sources/game/Leaderboards/UI/UILeaderboardMainScreenWidget.h"

#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardScreen.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardsTutorialPopup.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Static.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UILeaderboardMainScreenWidget) {
  BASE(Component);
  FIELD(notificationBadge);
  FIELD(endingSoonTooltip);
  FIELD(timerTexts);
  METHOD(OpenLeaderboardsScreen);
}

using Widget = UILeaderboardMainScreenWidget;

// Kept outside the widget, so that a newly created one does not tell the player again.
static Static<bool> wasEndingSoonTold;

void Widget::OnCreate() {
  const auto server = The::AccountEvents();
  const Action<> update = Bind<&Widget::UpdateVisibility>(this);
  // The events bring different arguments, which the wrappers drop, as UpdateVisibility reads the
  // current state itself.
  listens_.To(The::LevelEvents()->LevelCompleted, {this, [update](bool) { update(); }});
  listens_.To(server->LeaderboardUpdated, {this, [update](const LadderModel&) { update(); }});
  listens_.To(server->LeaderboardRewardsClaimed, {this, [update](const std::string&) { update(); }});
  listens_.To(server->ServerConnected, update);
  listens_.To(server->RemoteProfileChanged, update);
}

void Widget::UpdateVisibility() {
  const bool isEnabled = The::LeaderboardsParameters()->IsFeatureEnabled() &&
                         !The::ViewTriggerService()->IsYetToCome(TypeOf<UILeaderboardsTutorialPopup>());
  sceneObject().SetActive(isEnabled);
  // While the entry is hidden, neither the badge nor the ladder is asked for.
  if (!isEnabled) return;
  UpdateBadge();
  UpdateLadderData().Forget();
}
void Widget::UpdateBadge() {
  notificationBadge->SetActive(!ILeaderboardsService::Current()->GetCompletedEvents(true).empty());
}
Task<> Widget::UpdateLadderData() {
  co_await ILeaderboardsService::Current()->GetLadderAsync();
  // Disabling the widget during the wait drops the controller. If it is still there, the new
  // ladder may have another end, which should be seen at once.
  if (_timerController) _timerController->Update();
}

void Widget::StartTimer() {
  _timerController =
      New<UITimerController>(Bind<&Widget::UpdateTimerFromController>(this), Bind<&Widget::GetTimeLeft>(this),
                             UITimerController::Configuration::DaysOrHours());
}
TimeSpan Widget::GetTimeLeft() const {
  const auto end = ILeaderboardsService::Current()->EndTimestamp();
  // Zero stands for a season that is over as well as for an unknown end, which is why
  // UpdateTimerFromController asks for the timestamp again before it writes the text.
  return end ? std::max(*end - Time::UtcNow(), TimeSpan()) : TimeSpan();
}
void Widget::UpdateTimerFromController(std::string text) {
  const bool isKnown = ILeaderboardsService::Current()->EndTimestamp().has_value();
  SetTexts(timerTexts, isKnown ? text : "--");
  TryShowEndingSoonTooltip();
}
void Widget::TryShowEndingSoonTooltip() {
  const int threshold = The::LeaderboardsParameters()->data.TooltipShowThresholdMinutes;
  const TimeSpan left = GetTimeLeft();
  // With a threshold of 60, 45 minutes left go on to the checks below, while 61 minutes or zero
  // hide the tooltip.
  if (left <= TimeSpan() || left.TotalMinutes() > threshold) return endingSoonTooltip->Hide();
  // Returns without hiding, so a tooltip that is open stays open on later updates.
  if (*wasEndingSoonTold) return;
  // Leaves before the flag is set, so a later update tries again once the screen takes input.
  if (const auto screen = GetInParents<UIWindowBase>(); screen && !screen->IsInputEnabled()) return;
  *wasEndingSoonTold = true;
  endingSoonTooltip->Show();
}

void Widget::OpenLeaderboardsScreen() {
  endingSoonTooltip->Hide();
  UILeaderboardScreen::Open();
}

}  // namespace Ortavia::Velodash
