/*
 * Chooses the popup for a step's reward, fills its parameters and waits until it has gone. The
 * Show helper ties collecting the step to the popup's OnRewardsGiven, so asking for a popup does
 * not yet collect anything. The list shownSteps keeps a step from having two popups at once.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventStepRewardScreenFlow.h"

#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardPopups.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Screens/RewardsPopups/LootboxRewardPopup.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::New;
using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

using Step = Ref<DefaultMonthlyEventStep>;
using Parameters = Ref<RewardPopupParameters>;

template <class Popup>
static Parameters Show(const Parameters& parameters, const Step& step) {
  // Set before the popup is asked for, so the callback is there from the start. The lambda holds
  // its own reference to the step.
  parameters->OnRewardsGiven = {step, [step] { step->TryCollect(); }};
  The::UIController()->ShowPopupInCurrentContext<Popup>(parameters);
  return parameters;
}

static Parameters ShowConsumableRewardScreen(const Step& step) {
  auto parameters = New<MonthlyEventPopupConsumablesReward::Parameters>();
  parameters->RewardItems = {step->GetRewardItem()};
  // Repeatable steps don't get the button that doubles the reward.
  parameters->ShowDoubleRewardButton = !step->IsRepeatable();
  return Show<MonthlyEventPopupConsumablesReward>(parameters, step);
}
static Parameters ShowLootBoxRewardScreen(const Step& step) {
  const LootboxChestSize size = step->Config().rewardConfig.chestSize;
  auto parameters = New<LootboxRewardPopup::Parameters>();
  parameters->ChestSize = size;
  parameters->RewardItems = {step->GetRewardItem()};
  parameters->OverrideItemSource = LootboxChestSizeExtensions::ToMonthlyEventItemSource(size);
  parameters->OverrideItemSourceX2 = LootboxChestSizeExtensions::ToMonthlyEventItemSourceX2(size);
  return Show<LootboxRewardPopup>(parameters, step);
}
static Parameters ShowCustomizationRewardScreen(const Step& step) {
  const DefaultMonthlyEventRewardConfig& reward = step->Config().rewardConfig;
  auto parameters = MonthlyEventPopupCustomizationReward::ParametersFor(step->GetRewardItem());
  // ParametersFor sees only the item, so the preview IDs from the step's config are added here.
  parameters->PreviewTireId = reward.previewTireId;
  parameters->PreviewSkinId = reward.previewSkinId;
  return Show<MonthlyEventPopupCustomizationReward>(parameters, step);
}

static Parameters ShowRewardScreen(const Step& step) {
  using enum DefaultMonthlyEventRewardType;
  // Must come before the switch: a repeatable step gets the popup for consumables whatever its
  // reward type, even a loot box.
  if (step->IsRepeatable()) return ShowConsumableRewardScreen(step);
  switch (step->Config().rewardConfig.monthlyEventRewardType) {
    case Currency:
    case PremiumCurrency:
    case Booster:
    case AdsSkipTicket:
    case MonthlyEventCurrency:
      return ShowConsumableRewardScreen(step);
    case Customization:
      return ShowCustomizationRewardScreen(step);
    case LootBox:
      return ShowLootBoxRewardScreen(step);
  }
  throw engine::RangeError("monthlyEventRewardType");
}

/// The steps whose popup is there or on its way.
static engine::Static<std::vector<Step>> shownSteps;

// The step is taken by value because the coroutine goes on using it after the caller has returned.
engine::Task<> MonthlyEventStepRewardScreenFlow::ShowAndAwaitAsync(Step step, OpenType openType) {
  struct Shown {
    explicit Shown(Step step) : step(std::move(step)) { shownSteps->push_back(this->step); }
    ~Shown() { std::erase(*shownSteps, step); }  // also when a game that begins anew drops the popup
    const Step step;
  };
  // Nothing is awaited between this check and the entry into shownSteps, so a second call for the
  // same step finds the first one's entry.
  if (!step->CanCollect() || std::ranges::find(*shownSteps, step) != shownSteps->end()) co_return;
  // Needs a name to live until the coroutine ends; a temporary would take the step off the list at
  // once. Its destructor also runs if showing the popup throws.
  const Shown shown(step);
  const Parameters popup = ShowRewardScreen(step);
  popup->OpenType = openType;
  co_await popup->Gone;
}

}  // namespace Ortavia::Velodash::MonthlyEvent
