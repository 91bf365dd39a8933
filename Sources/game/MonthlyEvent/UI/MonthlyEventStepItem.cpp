/*
 * Binds a row of the season's way to one step and keeps it in line with the step's state.
 * Initialize subscribes to the step and the buttons, fills in the reward and shows the state at
 * once; later changes arrive through OnStateChanged and are animated. Presses lead to the reward
 * screen, a hint event, the loot box popup or the store. The handlers read _step unchecked, so
 * DeInitialize clears the subscriptions before it drops the step.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventStepItem.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventStepRewardScreenFlow.h"
#include "Sources/game/Screens/RewardsPopups/LootboxInfoPopup.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Utils/StoreReturnScreen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"

using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventStepItem) {
  BASE(UiComponent);
  FIELD(indexTexts);
  FIELD(stepType);
  FIELD(collectButton);
  FIELD(infoButton);
  FIELD(shopButton);
  FIELD(rewardContentItem);
  FIELD(unlockAnimationRect);
  FIELD(duration);
  FIELD(lockAnimationDuration);
  FIELD(particles);
  FIELD(rewardHighlight);
  FIELD(tooltipsRoot);
  FIELD(lockedStateObjects);
  FIELD(unlockedStateObjects);
  FIELD(completedStateObjects);
}

using Row = MonthlyEventStepItem;
using State = DefaultMonthlyEventStepState;
using Reward = DefaultMonthlyEventRewardType;

void ShakeOnDemand::Restart(engine::Transform& shaken) {
  // Finishes the running punch first, so that quick presses don't leave two of them working on the
  // same scale.
  if (tween_) tween_->Complete();
  tween_ = engine::Tween::PunchScale(shaken, engine::Vec3(0.04f, 0.04f, 0), 0.4f, 4);
}

void Row::Initialize(const Ref<DefaultMonthlyEventStep>& step,
                     const engine::Func<bool()>& isCollectAvailable) {
  // Lets a row be given another step: without this the old subscriptions would remain and a press
  // would be handled twice.
  DeInitialize();
  _step = step;
  _isCollectAvailable = isCollectAvailable;
  listens_.To<&Row::OnStateChanged>(step->OnStateChanged, this);
  listens_.To<&Row::OnCollectClicked>(collectButton->Clicked, this);
  listens_.To<&Row::OnInfoClicked>(infoButton->Clicked, this);
  if (shopButton) listens_.To<&Row::OnShopClicked>(shopButton->Clicked, this);

  const DefaultMonthlyEventRewardConfig& reward = step->Config().rewardConfig;
  rewardContentItem->Initialize(reward);
  for (const auto& text : indexTexts) text->SetValue(std::to_string(step->StepIndex()));
  const bool isCar = reward.monthlyEventRewardType == Reward::Customization &&
                     reward.customizationType == EUnlockableItemType::Car;
  // OnInfoClicked relies on this choice: it takes any reward that is not a loot box for a car.
  SetSeen(infoButton, isCar || reward.monthlyEventRewardType == Reward::LootBox);
  SetSeen(shopButton, reward.monthlyEventRewardType == Reward::MonthlyEventCurrency);
  RefreshState(false);
}
void Row::DeInitialize() {
  listens_.Clear();
  _step = nullptr;
}

// ---- How far it is ----

void Row::RefreshState(bool animated) {
  // Repeatable steps and customization rewards count as the best and have particles until they are
  // completed.
  const bool isBest =
      _step->IsRepeatable() || _step->Config().rewardConfig.monthlyEventRewardType == Reward::Customization;
  SetSeen(particles, isBest && _step->State() != State::Completed);
  switch (_step->State()) {
    case State::Locked:
      if (animated) {
        // The locked look has to wait until the way has drawn back; LockLater switches to it.
        LockLater().Forget();
      } else {
        ShowState(lockedStateObjects);
      }
      return;
    case State::Unlocked: {
      ShowState(unlockedStateObjects);
      if (!animated) return;
      // The way starts with its lower offset at 0 and is then drawn downwards. For an ordinary
      // step y runs from 0 to -260, for a repeatable one to -800, while the upper offset stays as
      // it is.
      unlockAnimationRect->SetOffsets({unlockAnimationRect->OffsetMin().x, 0},
                                      unlockAnimationRect->OffsetMax());
      const float lowerEnd = _step->IsRepeatable() ? -800 : -260;
      return MoveWay(lowerEnd, duration);
    }
    case State::Completed:
      return ShowState(completedStateObjects);
  }
  throw engine::RangeError("state of a step");
}

void Row::ShowState(const std::vector<Ref<engine::SceneObject>>& objects) {
  // All three sets are hidden before one is shown, because an object may belong to several. One
  // that serves both unlocked and completed would otherwise be hidden again right after it was
  // shown.
  for (const auto& others : {lockedStateObjects, unlockedStateObjects, completedStateObjects})
    SetSeen(others, false);
  SetSeen(objects, true);
}

engine::Task<> Row::LockLater() {
  MoveWay(0, lockAnimationDuration);
  co_await engine::Delay(lockAnimationDuration, Life());
  // During the delay the row may have been deinitialized, which leaves _step null, or the step may
  // have changed its state. In both cases the look is left alone.
  if (_step && _step->IsLocked()) ShowState(lockedStateObjects);  // else it was reached again
}

void Row::MoveWay(float lowerEnd, float seconds) {
  engine::RectTransform* way = &*unlockAnimationRect;
  // Stops an earlier move, so that two tweens don't pull at the same offset. The new one starts
  // from the current y: if a way is locked again at -130, it goes from there back to 0.
  engine::Tween::KillAllOf(*way);
  engine::Tween::To(
      way, [way] { return way->OffsetMin().y; },
      [way](float y) { way->SetOffsets({way->OffsetMin().x, y}, way->OffsetMax()); }, lowerEnd, seconds)
      ->SetEase(engine::Ease::InOutQuint);
}

void Row::PlayRewardHighlight() {
  if (rewardHighlight) rewardHighlight->TriggerShow();
}

// ---- What is pressed ----

void Row::ShowRewardScreen() const { MonthlyEventStepRewardScreenFlow::ShowAndAwaitAsync(_step).Forget(); }

void Row::OnCollectClicked() {
  if (_step->CanCollect()) {
    // Asked at each press, not once in Initialize. If it says no, a collectable step does nothing,
    // not even shake.
    if (_isCollectAvailable()) ShowRewardScreen();
    return;
  }
  shake_.Restart(collectButton->transform());
  // A completed step only shakes; a locked one also asks for the hint on progress.
  if (_step->IsLocked()) OnRequestProgressHintTooltip(this);
}

void Row::OnInfoClicked() {
  const DefaultMonthlyEventRewardConfig& reward = _step->Config().rewardConfig;
  if (reward.monthlyEventRewardType == Reward::LootBox) return ShowLootboxInfo();
  OnRequestCarInfoTooltip(this, reward.customizationItemId);
}
void Row::ShowLootboxInfo() {
  const auto season = engine::As<DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent());
  const LootboxChest* lootbox =
      season ? season->Config()->FindLootbox(_step->Config().rewardConfig.chestSize) : nullptr;
  // The order matters: the flag is raised only once a loot box has been found, so a failed search
  // doesn't block later presses. std::exchange returns the old value, so a second press while the
  // popup is up ends here, until OnHidden lowers the flag.
  if (!lootbox || std::exchange(_lootboxInfoShowing, true)) return;
  auto parameters = engine::New<LootboxInfoPopup::Parameters>();
  parameters->LootboxChest = *lootbox;
  parameters->OpenType = OpenType::Manual;
  parameters->OnHidden = {this, [this] { _lootboxInfoShowing = false; }};
  The::UIController()->ShowPopup<LootboxInfoPopup>(EPopupShowingContexts::All, parameters);
}

void Row::OnShopClicked() { The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Offers); }

}  // namespace Ortavia::Velodash::MonthlyEvent
