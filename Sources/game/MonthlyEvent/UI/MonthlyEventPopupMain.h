// The season's way, step by step, with a prize at each.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventCarInfoTooltip.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventStepItem.h"
#include "Sources/game/MonthlyEvent/UI/TooltipVisibilityController.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventPopupMain final : public UIScreen, public engine::IPointerClick {
 public:
  using Step = DefaultMonthlyEvent::Step;
  struct Parameters : UIWindowParameters {
    engine::Ref<DefaultMonthlyEvent> MonthlyEvent;
    Step StepToSelect;                  // to be seen at first; unset: the one whose reward waits, or the next
    bool PlayHighlightOnFocus = false;  // of its reward
    bool CanShowWindow() const override;  // while it is the current one
  };
  /// At a step, whose reward is pointed out unless it was taken.
  static void Open(const engine::Ref<DefaultMonthlyEvent>& season, const std::string& previousScreenName,
                   const Step& stepToSelect = nullptr);

  static constexpr int ItemsPerFrame = 3;

  engine::Ref<engine::Text> timerText, progressText, currentStepIndexText, priceText;
  engine::Ref<UI::RectProgressBar> progressBar;
  engine::Ref<engine::CanvasGroup> progressLine;  // marks the current step, with the price of its tokens
  engine::Ref<engine::SceneObject> infinitySign;
  engine::Ref<UI::AnimatedButton> unlockNextStepButton;
  engine::Ref<engine::RectTransform> stepItemsContainer;
  std::vector<engine::Ref<MonthlyEventStepItem>> stepItemTemplates;  // one for each kind of steps
  std::vector<engine::Ref<engine::SceneObject>> offlineTurnOnObjects, offlineTurnOffObjects;
  std::vector<engine::Ref<engine::SceneObject>> doubleTokensObjects;
  engine::Ref<engine::ScrollView> scrollRect;
  Sound::SoundItemID progressClickSound, carInfoSound;
  float regularScrollDuration = 1;  // seconds
  engine::Ref<UI::SimpleTooltip> claimRewardsTooltip, progressHintTooltip;
  engine::Ref<MonthlyEventCarInfoTooltip> carInfoTooltip;
  engine::Ref<engine::RectTransform> tooltipsLayer;
  float tooltipsHideDuration = 0.2f, tooltipAutomaticCloseAfter = 4;  // seconds
  engine::Ref<engine::RectTransform> progressTooltipRoot;

  std::string GetScreenName() const override { return "MthEventMain"; }  // as reports know it
  void OnPointerClick(const engine::PointerEvent&) override;

  // What its buttons do.
  void ShowTutorial();
  void ToggleProgressHint();
  void CollectWaitingReward();
  void UnlockNextStep();

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void Hide() override;
  void OnDestroy() override { Leave(); }

 private:
  bool IsCollectAvailable() const { return !_isProgressLineAnimating && !_isPopupShowing; }
  void Leave();
  /// Leads away when the season is over: the start screen has its last prizes.
  void UpdateTimer(std::string text);

  // The steps.
  engine::Task<> SetUpContent(engine::Ref<Parameters> parameters);
  engine::Task<> PopulateSteps();
  engine::Ref<MonthlyEventStepItem> GetItem(const Step& step);
  engine::Task<> ScrollToActualStep(Step stepToSelect, bool playHighlight);
  engine::Ref<MonthlyEventStepItem> ItemOf(const Step& step) const;

  // What changes.
  void OnProgress(const engine::Ref<MonthlyEvent>&) { UpdateUI(true); }
  void UpdateUI(bool animated);
  void UpdateOfflineState();
  void UpdateProgress();
  void UpdateDoubleTokens();
  void UpdateProgressLine(bool animated);
  void UpdateClaimTooltip();
  void FadeProgressLine(float alpha);

  // Skipping a step.
  engine::Task<> UnlockConfirmed(Step step);
  template <class Popup>
  void ShowOwnPopup(const engine::Ref<UIWindowParameters>& parameters);

  void ShowProgressHint(const engine::Ref<MonthlyEventStepItem>& item);
  void ShowCarInfo(const engine::Ref<MonthlyEventStepItem>& item, int carId);

  engine::Ref<DefaultMonthlyEvent> season_;
  std::vector<engine::Ref<MonthlyEventStepItem>> _stepItems;  // as the steps
  engine::Ref<TooltipVisibilityController> _progressTooltip, _claimTooltip, _carInfoTooltip;
  bool _isPopupShowing = false, _isProgressLineAnimating = false, _tooltipOpenedFromProgressGroup = false;
  engine::Ref<engine::Tween> lineFade_, lineMove_;
  engine::Ref<UITimerController> _timerController;
  ShakeOnDemand progressShake_;
  engine::Subscriptions listens_;
  REFLECTED(MonthlyEventPopupMain);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
