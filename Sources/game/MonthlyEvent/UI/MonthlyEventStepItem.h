// A step on the way of the season, with its reward.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEventStep.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardItem.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// Swells a few times, to say no or to be seen.
class ShakeOnDemand {
 public:
  void Restart(engine::Transform& shaken);

 private:
  engine::Ref<engine::Tween> tween_;
};

class MonthlyEventStepItem final : public engine::UiComponent {
 public:
  std::vector<engine::Ref<engine::Text>> indexTexts;
  DefaultMonthlyEventStepType stepType{};  // that the template is for
  engine::Ref<UI::AnimatedButton> collectButton, infoButton;
  engine::Ref<UI::AnimatedButton> shopButton;  // may be unset
  engine::Ref<MonthlyEventRewardItem> rewardContentItem;
  engine::Ref<engine::RectTransform> unlockAnimationRect;    // the way to the next step
  float duration = 0.7f, lockAnimationDuration = 0.7f;       // seconds
  engine::Ref<engine::SceneObject> particles;                // at the best rewards
  engine::Ref<UI::ShortTimeNotificationUI> rewardHighlight;  // may be unset
  engine::Ref<engine::RectTransform> tooltipsRoot;           // where hints stand
  std::vector<engine::Ref<engine::SceneObject>> lockedStateObjects, unlockedStateObjects,
      completedStateObjects;  // one may serve several states

  engine::Event<const engine::Ref<MonthlyEventStepItem>&> OnRequestProgressHintTooltip;
  engine::Event<const engine::Ref<MonthlyEventStepItem>&, int> OnRequestCarInfoTooltip;  // carId

  /// The reward can be collected while that holds.
  void Initialize(const engine::Ref<DefaultMonthlyEventStep>& step,
                  const engine::Func<bool()>& isCollectAvailable);
  void DeInitialize();

  void SimulateCollectClicked() { collectButton->SimulateOnPointerClicked(); }
  void ShowRewardScreen() const;
  void PlayRewardHighlight();

 protected:
  void OnDestroy() override { DeInitialize(); }

 private:
  void OnStateChanged(const engine::Ref<DefaultMonthlyEventStep>&) { RefreshState(true); }
  void RefreshState(bool animated);
  void ShowState(const std::vector<engine::Ref<engine::SceneObject>>& objects);
  engine::Task<> LockLater();
  void MoveWay(float lowerEnd, float seconds);

  void OnCollectClicked();
  void OnInfoClicked();
  void OnShopClicked();
  void ShowLootboxInfo();

  engine::Ref<DefaultMonthlyEventStep> _step;
  engine::Func<bool()> _isCollectAvailable;
  bool _lootboxInfoShowing = false;
  ShakeOnDemand shake_;
  engine::Subscriptions listens_;
  REFLECTED(MonthlyEventStepItem);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
