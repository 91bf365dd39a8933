/*
 * Turns the season's data into one state and switches the widget's parts to match it. Initialize
 * takes the running season and the first one still to be claimed, then shows the season at once or
 * lets the unlock sequence run first. ShowSeason gets the state from DetermineCurrentState and
 * passes it to Show, which refreshes progress, rewards and the double token sign. A click leads,
 * by that state, to collecting, to the main window or to the popup of a season that is over.
 * DeInitialize ends the running motions before it lets go of the seasons.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventWidget.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventCurrencyAnimator.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupMain.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupSeasonOver.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventStepRewardScreenFlow.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::Bind;
using engine::New;
using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventWidget) {
  BASE(Component);
  FIELD(timerText);
  FIELD(timerGameObject);
  FIELD(rewardsIndicator);
  FIELD(rewardsIndicatorText);
  FIELD(progressText);
  FIELD(progressSlider);
  FIELD(progressState);
  FIELD(hasRewardsState);
  FIELD(seasonCompletedStateRewardsNotClaimed);
  FIELD(seasonCompletedState);
  FIELD(lockedState);
  FIELD(unlockAnimation);
  FIELD(catchUpWidgetPunch);
  FIELD(tokenIconContainer);
  FIELD(doubleTokensIndicator);
  FIELD(button);
  FIELD(postUnlockStateRevealDelay);
  FIELD(postUnlockRevealOffsetY);
  FIELD(postUnlockRevealDuration);
  FIELD(postUnlockRevealEase);
  FIELD(postUnlockIconRevealDuration);
  FIELD(postUnlockIconRevealStartScale);
  FIELD(postUnlockIconRevealEase);
  FIELD(x2IndicatorRevealCenterScale);
  FIELD(x2IndicatorRevealBounceDuration);
  FIELD(x2IndicatorRevealHoldDuration);
  FIELD(x2IndicatorRevealFlyDuration);
  FIELD(x2IndicatorRevealArcHeight);
  FIELD(x2IndicatorLandingPunchScale);
  FIELD(x2IndicatorLandingPunchDuration);
  FIELD(catchUpFlyIconPrefab);
  FIELD(catchUpFlyStartDelay);
  FIELD(catchUpFlyDuration);
  FIELD(collectibleBurstAnimator);
  FIELD(collectibleBurstStartDelay);
  FIELD(collectibleBurstHoldDelay);
  FIELD(burstStageTimeoutSeconds);
  FIELD(burstTokenSound);
  FIELD(burstBonusSound);
}

using Widget = MonthlyEventWidget;
using enum Widget::WidgetState;

void Widget::Initialize(const Ref<IMonthlyEventService>& monthlyEventService) {
  _monthlyEventService = monthlyEventService;
  _currentEvent = engine::As<DefaultMonthlyEvent>(monthlyEventService->CurrentEvent());
  const auto pending = monthlyEventService->PendingForClaimEvents();
  _pendingEvent = pending.empty() ? nullptr : engine::As<DefaultMonthlyEvent>(pending.front());
  button->SetInteractable(true);
  listens_.To<&Widget::OnWidgetClicked>(button->Clicked, this);
  listens_.To<&Widget::OnStepUnlocked>(The::LiveEvents()->MonthlyEventStepUnlocked, this);
  // The subscriptions and the timer below read the running season, so without one they are skipped
  // and the pending season is shown.
  if (!_currentEvent) return ShowSeason();

  listens_.To<&Widget::UpdateX2Indicator>(_currentEvent->OnDoubleTokensActivated, this);
  listens_.To<&Widget::OnCatchUpActivated>(_currentEvent->OnCatchUpActivated, this);
  _timerController = New<UITimerController>(Bind<&engine::Text::SetValue>(timerText),
                                            Bind<&DefaultMonthlyEvent::TimeLeft>(_currentEvent),
                                            UITimerController::Configuration::DaysOrHours());
  if (monthlyEventService->WasUnlockAnimationShown()) return ShowSeason();
  // The lock has to be seen first: RunUnlockSequence waits at least half a second before it plays
  // the animation that removes it.
  Show(Locked);
  RunUnlockSequence(motions_.Token()).Forget();
}

// No service is set here, so the widget must stay Locked: DetermineCurrentState would read the
// service. The updates in Show cope with having no season.
void Widget::InitializeAsLocked() {
  button->SetInteractable(false);
  Show(Locked);
}

// May run twice, since OnDestroy calls it again; the second time there is nothing left to stop.
// The tasks read _currentEvent after their waits, so their tokens are renewed before the seasons
// are set to null.
void Widget::DeInitialize() {
  motions_.Renew();
  if (silence_) _currentEvent->ConsumePendingVisualTokens();  // who leaves doesn't see them again
  silence_.reset();
  listens_.Clear();
  _timerController = nullptr;
  // Completed rather than dropped, so that timer and icon end at their own place and scale.
  // Otherwise the next reveal would take the shifted values for the real ones.
  if (_postUnlockRevealSequence) _postUnlockRevealSequence->Complete();
  _postUnlockRevealSequence = nullptr;
  StopX2IndicatorReveal();
  _currentEvent = _pendingEvent = nullptr;
  _monthlyEventService = nullptr;
  _isX2IndicatorRevealRequested = false;
  _currentState = None;
}

// ---- What is seen ----

DefaultMonthlyEvent::Step Widget::StepOfTokensToCome() const {
  // Acquired tokens count from the last step reached. With 8 of 10 and 5 more, the step is reached
  // and 3 are left over; 3 < 5 shows that these tokens crossed it. With 6 left over it was reached
  // before them.
  const auto waiting = _currentEvent->WaitingStep();
  const bool isReachedByThem = waiting && !waiting->IsFirst() &&
                               _currentEvent->AcquiredTokens() < _currentEvent->PendingVisualTokens();
  return isReachedByThem ? waiting : nullptr;
}

// A step that the flying tokens will reach is still shown as in progress, so that the reward
// doesn't appear before they land. With no running season, currency left in the wallet counts as
// owed just as an uncollected step does.
Widget::WidgetState Widget::DetermineCurrentState() const {
  if (_currentEvent) {
    const auto waiting = _currentEvent->WaitingStep();
    if (!waiting || StepOfTokensToCome()) return CurrentEventStepInprogress;
    return waiting->IsFirst() ? HasOnlyFirstRewardNotCollected : HasNotCollectedRewards;
  }
  if (_monthlyEventService->PendingForClaimEvents().empty()) return SeasonCompleted;
  const bool owes =
      The::Wallet()->MonthlyEventCurrency() > 0 || (_pendingEvent && _pendingEvent->WaitingStep());
  return owes ? SeasonCompletedRewardsNotClaimed : SeasonCompleted;
}

void Widget::ShowSeason() {
  // With no place to fly from, the tokens are consumed before the state is chosen, because
  // DetermineCurrentState would otherwise hold back the step they reached.
  if (_currentEvent && !FlyOrigin()) _currentEvent->ConsumePendingVisualTokens();
  Show(DetermineCurrentState());
  if (!_currentEvent) return;
  if (_currentEvent->CatchUpAnimationPending()) OnCatchUpActivated();
  if (_currentEvent->PendingVisualTokens() > 0) RunCollectibleBurst(motions_.Token()).Forget();
}

// The state is stored first because the updates at the end read it. With behindUnlockAnimation the
// lock stays on top of the new state, which is already in place when the lock goes away.
void Widget::Show(WidgetState state, bool behindUnlockAnimation) {
  _currentState = state;
  const bool isRunning = state == CurrentEventStepInprogress || state == HasOnlyFirstRewardNotCollected;
  progressState->SetActive(isRunning);
  timerGameObject->SetActive(isRunning);
  tokenIconContainer->sceneObject().SetActive(isRunning || state == SeasonCompletedRewardsNotClaimed);
  hasRewardsState->SetActive(state == HasNotCollectedRewards);
  seasonCompletedStateRewardsNotClaimed->SetActive(state == SeasonCompletedRewardsNotClaimed);
  seasonCompletedState->SetActive(state == SeasonCompleted);
  lockedState->SetActive(state == Locked || behindUnlockAnimation);
  UpdateProgress();
  UpdateRewardsIndicator();
  UpdateX2Indicator();
}

void Widget::UpdateProgress() {
  if (!_currentEvent) return;
  DisplayProgress(_currentEvent->AcquiredTokens(), _currentEvent->TokensToNextStep().value_or(0));
}
void Widget::DisplayProgress(int tokens, int required) {
  progressText->SetValue(engine::Format("{0} / {1}", tokens, required));
  // With no next step required is 0, and the bar stays empty instead of dividing by zero. 3 of 10
  // gives 0.3.
  progressSlider->SetNormalizedValue(required > 0 ? float(tokens) / float(required) : 0);
}

void Widget::UpdateRewardsIndicator() {
  const auto season = ShownEvent();
  const int count = season ? season->TotalClaimableRewardsCount() : 0;
  rewardsIndicator->SetActive(count > 0 && _currentState != Locked);
  rewardsIndicatorText->SetValue(std::to_string(count));
}

// The sign stays hidden while its reveal is requested, running or still pending, or it would be
// seen before it lands. When double tokens don't apply to the state, a running reveal is stopped
// too.
void Widget::UpdateX2Indicator() {
  const auto season = ShownEvent();
  const bool isActive = season && _currentState != HasNotCollectedRewards && _currentState != Locked &&
                        season->IsX2TokensActive();
  if (!isActive) StopX2IndicatorReveal();
  const bool isYetToCome = _isX2IndicatorRevealRequested || _x2IndicatorRevealSequence ||
                           (_currentEvent && _currentEvent->CatchUpAnimationPending());
  doubleTokensIndicator->SetActive(isActive && !isYetToCome);
}

// ---- Where it leads ----

void Widget::OnWidgetClicked() {
  if (_isClickFlowRunning || _currentState == SeasonCompleted) return;
  if (_currentState == HasNotCollectedRewards) return CollectAndOpenLast(motions_.Token()).Forget();
  // Also taken when just the first reward waits: that one is collected in the main window. Below,
  // what remains is a season that is over and still owes something.
  if (_currentEvent) return OpenMainWindow();
  auto parameters = New<MonthlyEventPopupSeasonOver::Parameters>();
  parameters->OpenType = OpenType::Manual;
  parameters->MonthlyEvent = _pendingEvent;
  The::UIController()->ShowPopupInCurrentContext<MonthlyEventPopupSeasonOver>(parameters);
}

void Widget::OpenMainWindow(const DefaultMonthlyEvent::Step& stepToSelect) const {
  MonthlyEventPopupMain::Open(_currentEvent, GetInParents<UIWindowBase>()->GetScreenName(), stepToSelect);
}

// Running clears the flag when the task ends, also when it ends by cancellation, so that the
// button answers clicks again.
engine::Task<> Widget::CollectAndOpenLast(engine::CancelToken token) {
  struct Running {
    bool& flag;
    ~Running() { flag = false; }
  } running{_isClickFlowRunning = true};
  // Kept from before the wait, since collecting may change which step is waiting. It is the one
  // selected when no other follows.
  const auto collected = _currentEvent->WaitingStep();
  co_await MonthlyEventStepRewardScreenFlow::ShowAndAwaitAsync(collected);
  // The reward flow gets no token, so the widget may have been taken down meanwhile and
  // _currentEvent may be null.
  token.ThrowIfCancelled();
  Show(DetermineCurrentState());
  const auto next = _currentEvent->WaitingStep();
  OpenMainWindow(next ? next : collected);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
