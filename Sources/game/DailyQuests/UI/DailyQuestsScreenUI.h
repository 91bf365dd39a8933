// The quests of the day, their chest and the main prize.
#pragma once

#include "Sources/game/UI/Utils/ResetTimerUIBase.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::UI {
class AnimatedButton;
class CurrencyAnimatorBase;
class RectProgressBar;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class CurrencyItemIndicatorBase;
class DailyQuestItemUI;
class RewardedButton;

// Supplies the base timer with the time until the quests are reset, whatever the inherited method
// name says of levels. It runs from Show until StopListening.
class DailyQuestsResetTimerUI final : public ResetTimerUIBase {
  using ResetTimerUIBase::ResetTimerUIBase;
  int64_t TimeLeftToAvailableLevelsReset() const override;
};

class DailyQuestsScreenUI : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {};
  // Worked out anew at each redraw and not stored. The states exclude one another, so one of the
  // four state objects is on at a time.
  enum class EDailyChestState : int {
    InProgress = 0,
    Collect = 1,
    ResetQuests = 2,  // it was opened, and a new list can be had for an ad
    Finished = 3
  };
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;

  engine::Ref<engine::Text> dailyQuestsResetTimerLabel;
  // Rows are filled in the order of the current quests, and those left over are hidden.
  std::vector<engine::Ref<DailyQuestItemUI>> dailyQuestItems;  // three
  engine::Ref<RewardedButton> resetTimerButton;
  engine::Ref<UI::RectProgressBar> questPointsSlider;
  engine::Ref<engine::Text> questPointsText;
  // {0} is the points the player has and {1} the goal, as in "30/40".
  std::string questPointsTextFormat = "{0}/{1}";
  engine::Ref<engine::SceneObject> dailyChestInProgressState, dailyChestCollectState,
      dailyChestResetQuestsState, dailyChestFinishedState;
  // Parallel lists: the same index means the same box. The inactive list must be at least as long
  // as the active one, whose size bounds the loop over both.
  Objects dailyChestCheckBoxesInactiveState, dailyChestCheckBoxesActiveState;  // three each
  engine::Ref<UI::AnimatedButton> dailyChestButton, mainPrizeButton;
  // Money flies from a quest to its counter.
  engine::Ref<CurrencyItemIndicatorBase> currencyIndicator;
  engine::Ref<UI::CurrencyAnimatorBase> rewardAnimator;
  // The first two follow the readiness of the prize at each redraw; the last two are set once, in
  // InitInternal.
  Objects mainPrizeInactiveState, mainPrizeActiveState, mainPrizeChestObjects, mainPrizeDeckObjects;

  bool UnloadWindowWhenHidden() const override { return false; }
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  void Hide() override;
  void UpdateQuestsList();

 protected:
  void InitInternal() override;
  void OnWindowHidden() override;
  void OnDisable() override;

 private:
  EDailyChestState DailyChestState() const;
  void ShowDailyChest();
  void ShowMainPrize();
  // Called from both Hide and OnDisable, so it has to bear being run twice in a row.
  void StopListening();
  void OnResetTimerAnswered(bool earned);
  void OnCollectClicked(const engine::Ref<DailyQuestItemUI>& item);

  // Unset until InitInternal.
  engine::Ref<DailyQuestsResetTimerUI> dailyQuestsResetTimerUI;
  engine::Subscriptions listens_;
  REFLECTED(DailyQuestsScreenUI);
};

}  // namespace Ortavia::Velodash
