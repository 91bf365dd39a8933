// How the season's widget appears, and what flies into it.
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventCurrencyAnimator.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupWithTimer.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventWidget.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/animation/Animator.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Graphic.h"

using engine::CancelToken;
using engine::Ref;
using engine::Task;
using engine::Tween;
using engine::Vec2;
using engine::Vec3;

namespace Ortavia::Velodash::MonthlyEvent {

using Widget = MonthlyEventWidget;

using enum Widget::WidgetState;

// Runs from the alpha the group has when the tween starts up to 1, so callers set it to 0
// beforehand. The two lambdas hold a plain pointer and don't keep the group alive.
static Ref<Tween> FadeIn(const Ref<engine::CanvasGroup>& group, float seconds) {
  engine::CanvasGroup* faded = &*group;
  return Tween::To(
      group, [faded] { return faded->alpha; }, [faded](float alpha) { faded->alpha = alpha; }, 1.f, seconds);
}

// ---- The first time ----

float Widget::PlayUnlockAnimation() {
  constexpr float padding = 0.05f;
  unlockAnimation->Play("Unlock");
  // The small padding lets the clip end before the lock is taken away: a clip of 2 seconds gives
  // 2.05.
  return unlockAnimation->Current().length + padding;
}

Task<> Widget::RunUnlockSequence(CancelToken token) {
  co_await engine::Delay(0.5, token);
  while (The::UIController()->Popups().IsAnyPopupShownOrBeingLoaded()) co_await engine::Delay(0.25, token);
  const float duration = PlayUnlockAnimation();
  // Clamped so that the second wait can't be negative. A duration of 2.05 and a delay of 1 leave
  // 1.05; a duration of 0.5 cuts the delay to 0.5 and leaves 0.
  const float revealDelay = std::clamp(postUnlockStateRevealDelay, 0.f, duration);
  // The real state goes under the lock before the reveal is prepared, which moves the timer and
  // icon to their starting points while the lock still covers them.
  Show(DetermineCurrentState(), true);
  _postUnlockRevealSequence = PreparePostUnlockReveal();
  co_await engine::Delay(revealDelay, token);
  _postUnlockRevealSequence->Play();
  co_await engine::Delay(duration - revealDelay, token);
  // Marked at the end, so a sequence cut short is not recorded as shown. ShowSeason then removes
  // the lock, which RevealCatchUp may be waiting for, and starts the tokens.
  _monthlyEventService->MarkUnlockAnimationShown();
  ShowSeason();
}

// Place and scale are read before they are changed, because the tweens must end there. By default
// the timer starts 36 units higher and the icon at 0.92 of its scale. The icon's object needs a
// CanvasGroup.
Ref<Tween> Widget::PreparePostUnlockReveal() {
  auto& timer = static_cast<engine::RectTransform&>(timerGameObject->transform());
  const Vec2 place = timer.AnchoredPosition();
  timer.SetAnchoredPosition(place + Vec2(0, postUnlockRevealOffsetY));
  const Vec3 scale = tokenIconContainer->LocalScale();
  tokenIconContainer->SetLocalScale(scale * postUnlockIconRevealStartScale);
  const Ref<engine::CanvasGroup> icon = tokenIconContainer->Get<engine::CanvasGroup>();
  icon->alpha = 0;
  const Ref<Tween> reveal =
      engine::Sequence::Make(this)
          ->Append(Tween::Anchor(timer, place, postUnlockRevealDuration)->SetEase(postUnlockRevealEase))
          ->Join(FadeIn(icon, postUnlockIconRevealDuration)->SetEase(postUnlockRevealEase))
          ->Join(Tween::Scale(*tokenIconContainer, scale, postUnlockIconRevealDuration)
                     ->SetEase(postUnlockIconRevealEase));
  // Held until RunUnlockSequence has waited its reveal delay.
  reveal->Pause();
  return reveal;
}

// ---- Tokens of the last race ----

Ref<UIFlyOrigin> Widget::FlyOrigin() const {
  // Null outside a window or when the window has no origin. ShowSeason then consumes the tokens,
  // and RevealCatchUp leaves out the flight.
  const auto screen = GetInParents<UIWindowBase>(true);
  return screen ? screen->GetInChildren<UIFlyOrigin>(true) : nullptr;
}

static Task<> ViewsToPass(CancelToken token) {
  // Waits a frame before the first look, so that views started in this same frame are noticed.
  do {
    co_await engine::NextFrame(engine::Point::Update, token);
  } while (The::ViewTriggerService()->IsRunning());
}

Task<> Widget::RunCollectibleBurst(CancelToken token) {
  const int count = _currentEvent->PendingVisualTokens(), acquired = _currentEvent->AcquiredTokens();
  // Kept between 0 and count, so that the two stages together fly exactly count tokens.
  const int bonus = std::clamp(_currentEvent->PendingVisualBonusTokens(), 0, count);
  const auto reached = StepOfTokensToCome();  // then its bar fills up
  const int final = reached ? reached->RequiredTokens() : acquired;
  const int required = reached ? final : _currentEvent->TokensToNextStep().value_or(0);
  // Goes back to what the bar showed before the race. If 5 tokens reached a step of 10 and left 3
  // over, it starts at 10 + 3 - 5 = 8 and fills to 10. If no step was reached and 7 are acquired,
  // it runs from 2 to 7.
  const int before = reached ? final + acquired - count : acquired - count;
  burst_ = {std::max(before, 0), required, final};
  // Show has already put the new count in the bar; this sets it back before the waits.
  DisplayProgress(burst_.displayed, burst_.required);

  // Popups that come by themselves come first: later they would meet a player who is about to start.
  co_await ViewsToPass(token);
  // Who doesn't know them yet sees them fly later.
  if (!_currentEvent->AnnouncementShown() &&
      The::ViewTriggerService()->IsYetToCome(engine::TypeOf<MonthlyEventPopupAnnouncement>()))
    co_return;
  const auto screen = GetInParents<UIWindowBase>();
  // From here on the tokens count as seen: if the widget goes away in mid-flight, DeInitialize
  // finds this set and consumes them. Leaving earlier keeps them pending.
  silence_.emplace();
  collectibleBurstAnimator->targetObject = &static_cast<engine::RectTransform&>(screen->transform());
  collectibleBurstAnimator->CurrencyStart = &FlyOrigin()->Rect();
  collectibleBurstAnimator->CurrencyFinish = tokenIconContainer;
  co_await engine::Delay(collectibleBurstStartDelay + collectibleBurstHoldDelay, token);
  burstTokenSound.Play();
  co_await PlayBurstStage(count - bonus, token);
  if (bonus > 0) {
    co_await engine::Delay(collectibleBurstHoldDelay, token);
    burstBonusSound.Play();
    co_await PlayBurstStage(bonus, token);
  }
  // Consumed before the state is chosen, so that a step they reached is no longer held back and
  // its reward appears.
  _currentEvent->ConsumePendingVisualTokens();
  Show(DetermineCurrentState());
  silence_.reset();
}

Task<> Widget::PlayBurstStage(int count, CancelToken token) {
  const engine::Completion<> delivered;
  // The counter is shared, so copies of the callback count down the same number. A token that
  // lands after cancellation is ignored, as the bar may belong to another setup by then.
  collectibleBurstAnimator->PlayCurrency(count, {this, [=, this, left = std::make_shared<int>(count)] {
                                                   if (token.IsCancelled()) return;
                                                   OnTokenDelivered();
                                                   if (--*left == 0) delivered.Set();
                                                 }});
  // The timeout keeps a token that never arrives from holding up the burst, and the silence with
  // it.
  co_await engine::WhenAny({delivered, engine::Delay(burstStageTimeoutSeconds, token)});
}
void Widget::OnTokenDelivered() {
  // Tokens beyond the step don't overfill the bar: from 8 of 10, five arrivals show 9, 10, 10, 10,
  // 10.
  burst_.displayed = std::min(burst_.displayed + 1, burst_.final);
  DisplayProgress(burst_.displayed, burst_.required);
  catchUpWidgetPunch->Play("Hit");
}

// ---- Double tokens ----

void Widget::OnCatchUpActivated() {
  // Both the season's event and ShowSeason lead here; a second call while the first still waits
  // does nothing.
  if (std::exchange(_isX2IndicatorRevealRequested, true)) return;
  UpdateX2Indicator();
  RevealCatchUp(motions_.Token()).Forget();
}

Task<> Widget::RevealCatchUp(CancelToken token) {
  co_await engine::Until([this] { return !lockedState->ActiveSelf(); }, token);
  co_await ViewsToPass(token);  // it would cover what they explain
  _isX2IndicatorRevealRequested = false;
  // The sign is hidden in this state. Returning before the mark leaves the animation pending for a
  // later ShowSeason.
  if (_currentState == HasNotCollectedRewards) co_return;
  PlayX2IndicatorReveal();
  if (const auto origin = FlyOrigin()) {
    // Runs beside the reveal in the middle. By default the icon lands after 1 + 0.8 = 1.8 seconds,
    // and the copy after 0.35 + 1 + 0.65 = 2.
    co_await engine::Delay(catchUpFlyStartDelay, token);
    const Ref<engine::SceneObject> icon = engine::Instantiate(catchUpFlyIconPrefab, &transform());
    icon->transform().SetPosition(origin->transform().Position());
    Tween::MoveInWorld(icon->transform(), doubleTokensIndicator->transform().Position(), catchUpFlyDuration)
        ->SetEase(engine::Ease::InOutQuart);
    // Scheduled before the wait, so the icon goes away even if the task is cancelled during it.
    engine::Destroy(icon, catchUpFlyDuration);
    co_await engine::Delay(catchUpFlyDuration, token);
    catchUpWidgetPunch->Play("Hit");
  }
  // Marked before the update, which keeps the sign hidden for as long as the animation is pending.
  _currentEvent->MarkCatchUpAnimationShown();
  UpdateX2Indicator();
}

void Widget::PlayX2IndicatorReveal() {
  StopX2IndicatorReveal();
  const auto& target = static_cast<engine::RectTransform&>(doubleTokensIndicator->transform());
  const Vec3 end = target.Position();
  // Switched off before copying, so the copy starts inactive too and isn't seen until it is placed
  // and transparent.
  doubleTokensIndicator->SetActive(false);
  const Ref<engine::SceneObject> copy =
      engine::Instantiate(doubleTokensIndicator, &GetInParents<UIWindowBase>()->transform(), true);
  copy->SetName(doubleTokensIndicator->Name() + "_Reveal");
  auto& place = static_cast<engine::RectTransform&>(copy->transform());
  const Vec3 scale = place.LocalScale();
  place.SetAnchors(Vec2(0.5f), Vec2(0.5f));
  place.SetPivot(target.Pivot());
  place.SetSize(target.Size());
  place.SetAnchoredPosition(Vec2(0));
  // Starts at 0.6 of the large size: with a centre scale of 5 it grows from 3 to 5 times, then
  // shrinks to 1 on its way.
  place.SetLocalScale(scale * x2IndicatorRevealCenterScale * 0.6f);
  const Ref<engine::CanvasGroup> group = copy->Add<engine::CanvasGroup>();
  group->alpha = 0;
  group->blocksRaycasts = false;
  copy->SetActive(true);

  // The midpoint between start and end, raised by the arc height: from (0, 0) to (400, 600) with
  // 180 it is (200, 480).
  const Vec3 middle = (place.Position() + end) * 0.5f + engine::up * x2IndicatorRevealArcHeight;
  const float bounce = x2IndicatorRevealBounceDuration, fly = x2IndicatorRevealFlyDuration;
  _x2IndicatorRevealSequence =
      engine::Sequence::Make(copy)
          ->Append(FadeIn(group, bounce * 0.65f)->SetEase(engine::Ease::OutQuad))
          ->Join(Tween::Scale(place, scale * x2IndicatorRevealCenterScale, bounce)
                     ->SetEase(engine::Ease::OutBack))
          ->AppendInterval(x2IndicatorRevealHoldDuration)
          ->Append(Tween::Path(place, {middle, end}, fly)->SetEase(engine::Ease::InOutCubic))
          ->Join(Tween::Scale(place, scale, fly)->SetEase(engine::Ease::InOutCubic))
          ->OnComplete(engine::Bind<&Widget::CompleteX2IndicatorReveal>(this))
          ->OnEnd({copy, [copy] { engine::Destroy(copy); }});
}
void Widget::CompleteX2IndicatorReveal() {
  // Cleared first, since UpdateX2Indicator hides the sign while a reveal is set.
  _x2IndicatorRevealSequence = nullptr;
  doubleTokensIndicator->SetActive(true);
  engine::Transform& indicator = doubleTokensIndicator->transform();
  Tween::PunchScale(indicator, indicator.LocalScale() * x2IndicatorLandingPunchScale,
                    x2IndicatorLandingPunchDuration, 1, 0.5f);
}
void Widget::StopX2IndicatorReveal() {
  // The field is emptied before the kill, so whatever the kill calls already finds no reveal
  // running.
  if (const auto reveal = std::exchange(_x2IndicatorRevealSequence, nullptr)) reveal->Kill();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
