// The season on the start screen.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/ui/Text.h"

namespace engine {
class Animator;
}
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash::MonthlyEvent {

class IMonthlyEventService;
class MonthlyEventCurrencyAnimator;

/// Tells how far the player has come, and leads to the season or to what it still owes him. What he picked up
/// in a race flies here before it counts.
class MonthlyEventWidget final : public engine::Component {
 public:
  enum class WidgetState : int {
    CurrentEventStepInprogress = 0,
    HasOnlyFirstRewardNotCollected = 1,  // that of the step which is reached from the start
    HasNotCollectedRewards = 2,
    SeasonCompletedRewardsNotClaimed = 3,
    SeasonCompleted = 4,
    Locked = 5,
    None = 6,  // not set up
  };

  engine::Ref<engine::Text> timerText;
  engine::Ref<engine::SceneObject> timerGameObject;
  engine::Ref<engine::SceneObject> rewardsIndicator;  // how many wait
  engine::Ref<engine::Text> rewardsIndicatorText, progressText;
  engine::Ref<UI::ProgressBarWidget> progressSlider;
  engine::Ref<engine::SceneObject> progressState, hasRewardsState, seasonCompletedStateRewardsNotClaimed,
      seasonCompletedState, lockedState;             // what is seen in which state
  engine::Ref<engine::Animator> unlockAnimation;     // its state "Unlock"
  engine::Ref<engine::Animator> catchUpWidgetPunch;  // its state "Hit"
  engine::Ref<engine::RectTransform> tokenIconContainer;
  engine::Ref<engine::SceneObject> doubleTokensIndicator;
  engine::Ref<UI::AnimatedButton> button;

  // How it appears when the player has unlocked it. Times are in seconds, places in units.
  float postUnlockStateRevealDelay = 1;
  float postUnlockRevealOffsetY = 36, postUnlockRevealDuration = 0.35f;  // of the time left
  engine::Ease postUnlockRevealEase = engine::Ease::OutCubic;
  float postUnlockIconRevealDuration = 0.35f, postUnlockIconRevealStartScale = 0.92f;
  engine::Ease postUnlockIconRevealEase = engine::Ease::OutBack;

  // Double tokens are first shown in the middle of the screen.
  float x2IndicatorRevealCenterScale = 5;
  float x2IndicatorRevealBounceDuration = 0.35f, x2IndicatorRevealHoldDuration = 1,
        x2IndicatorRevealFlyDuration = 0.65f;
  float x2IndicatorRevealArcHeight = 180;
  float x2IndicatorLandingPunchScale = 0.18f, x2IndicatorLandingPunchDuration = 0.25f;
  engine::Ref<engine::SceneObject> catchUpFlyIconPrefab;
  float catchUpFlyStartDelay = 1, catchUpFlyDuration = 0.8f;

  // Tokens of the last race.
  engine::Ref<MonthlyEventCurrencyAnimator> collectibleBurstAnimator;
  float collectibleBurstStartDelay = 0.4f, collectibleBurstHoldDelay = 0.5f;
  float burstStageTimeoutSeconds = 8;
  Sound::SoundItemID burstTokenSound, burstBonusSound;

  // One of these sets it up, until DeInitialize.
  void Initialize(const engine::Ref<IMonthlyEventService>& monthlyEventService);
  void InitializeAsLocked();
  void DeInitialize();

  WidgetState State() const { return _currentState; }

 protected:
  void OnDestroy() override { DeInitialize(); }

 private:
  struct Burst {
    int displayed, required, final;  // tokens in the bar
  };
  // What is seen.
  /// It is reached once they have flown here; unset when they reach none.
  DefaultMonthlyEvent::Step StepOfTokensToCome() const;
  WidgetState DetermineCurrentState() const;
  engine::Ref<DefaultMonthlyEvent> ShownEvent() const {
    return _currentEvent ? _currentEvent : _pendingEvent;
  }
  void ShowSeason();
  void Show(WidgetState state, bool behindUnlockAnimation = false);
  void UpdateProgress();
  void DisplayProgress(int tokens, int required);
  void UpdateRewardsIndicator();
  void UpdateX2Indicator();
  void OnStepUnlocked(const engine::Ref<MonthlyEvent>&, int) { UpdateX2Indicator(); }

  void OnWidgetClicked();
  void OpenMainWindow(const DefaultMonthlyEvent::Step& stepToSelect = nullptr) const;
  engine::Task<> CollectAndOpenLast(engine::CancelToken token);

  // What moves.
  float PlayUnlockAnimation();
  engine::Task<> RunUnlockSequence(engine::CancelToken token);
  engine::Ref<engine::Tween> PreparePostUnlockReveal();
  engine::Ref<UIFlyOrigin> FlyOrigin() const;
  engine::Task<> RunCollectibleBurst(engine::CancelToken token);
  engine::Task<> PlayBurstStage(int count, engine::CancelToken token);
  void OnTokenDelivered();
  void OnCatchUpActivated();
  engine::Task<> RevealCatchUp(engine::CancelToken token);
  void PlayX2IndicatorReveal();
  void CompleteX2IndicatorReveal();
  void StopX2IndicatorReveal();

  engine::Ref<IMonthlyEventService> _monthlyEventService;
  engine::Ref<DefaultMonthlyEvent> _currentEvent, _pendingEvent;  // the second is over, but owes something
  WidgetState _currentState = WidgetState::None;
  engine::Ref<UITimerController> _timerController;
  bool _isClickFlowRunning = false, _isX2IndicatorRevealRequested = false;
  Burst burst_{};
  std::optional<PopupsMute> silence_;  // while tokens fly, nothing comes by itself
  engine::Ref<engine::Tween> _postUnlockRevealSequence, _x2IndicatorRevealSequence;
  engine::CancelSource motions_;  // all that began since it was set up
  engine::Subscriptions listens_;
  REFLECTED(MonthlyEventWidget);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
