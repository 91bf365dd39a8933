// All words of the week, and the way to them from the start screen.
#pragma once

#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsWidget.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Image;
class ScrollView;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
class CurrencyAnimatorBase;
}  // namespace Ortavia::UI
namespace Ortavia::Velodash {
class CurrencyItemIndicatorBase;
class RewardedButton;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventWordRally;
class WordRallyRewardItem;
class WordRallyStep;
class WordRallyWord;

/// One word: its letters, its prizes, and how far it is.
class WordRallyStepItem : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> notActiveState, readyToCollectState,
      completedState;  // one at most is seen
  engine::Ref<WordRallyWord> word;
  std::vector<engine::Ref<WordRallyRewardItem>> rewardItems;
  engine::Ref<UI::AnimatedButton> collectButton;

  void Initialize(engine::Ref<WordRallyStep> step);
  const engine::Ref<WordRallyStep>& Step() const { return step_; }
  void Refresh();

 private:
  engine::Ref<WordRallyStep> step_;
  REFLECTED(WordRallyStepItem);
};

/// The first word is at the bottom.
class UILiveOpsPopupWordRallyMainWindow : public UILiveOpsPopup {
 public:
  /// Where one kind of prize flies.
  struct Counter {
    engine::Ref<CurrencyItemIndicatorBase> indicator;
    engine::Ref<UI::CurrencyAnimatorBase> flight;
    REFLECTED(Counter);
  };
  engine::Ref<WordRallyStepItem> stepItem;  // the template of each
  engine::Ref<engine::ScrollView> scrollRect;
  engine::Ref<engine::Image> gradientTop, gradientBottom;  // while there is more that way
  engine::Ref<RewardedButton> addLetterRewardedButton;
  std::vector<Counter> counters;  // by EWordRallyRewardType

  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnInfoButtonClicked();

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnDisable() override;

 private:
  void Refresh();
  void Collect(const WordRallyStepItem& item);
  void OnRewardedWasShown(bool earned);
  void ShowGradients(engine::Vec2 scrolled);

  engine::Ref<LiveOpsEventWordRally> event_;
  std::vector<engine::Ref<WordRallyStepItem>> items_;
  engine::Subscription changes_;
  REFLECTED(UILiveOpsPopupWordRallyMainWindow);
};

/// Tells how many words wait with their prizes.
class UILiveOpsWidgetWordRally : public UILiveOpsWidget {
 public:
  engine::Ref<engine::SceneObject> readyToCollectCounterIndicator;
  engine::Ref<engine::Text> readyToCollectCount;
  void Setup(const engine::Ref<ILiveOpsEvent>& liveOpsEvent) override;

 protected:
  void HandleOnButtonClicked() override;

 private:
  void UpdateIndicators();
  engine::Subscription changes_;
  REFLECTED(UILiveOpsWidgetWordRally);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
