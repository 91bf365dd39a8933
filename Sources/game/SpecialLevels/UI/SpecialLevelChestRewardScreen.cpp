/*
 * Leads the player through the chests of a won mission, one after another. Applied parameters
 * bring the resolver, which knows the current chest; a free button or a watched ad leads to
 * OpenRewardChest, and PlayOpening then animates it and goes on to the next chest or closes the
 * screen. Two pieces of state guard this: isOpening_ keeps a second opening from starting, and
 * unset parameters_ mean that the screen is closed, which is checked again after waits. The
 * counters are driven by hand, so that a reward is counted up when it drops.
 */
#include "Sources/game/SpecialLevels/UI/SpecialLevelChestRewardScreen.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/RenderScene/RenderScene.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/RenderScene/RewardChestRenderScene.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelsRewardsConfig.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

using Screen = SpecialLevelChestRewardScreen;

REFLECT(SpecialLevelChestRewardScreen) {
  BASE(UIScreenWithoutWayBack);
  FIELD(closeButtons);
  FIELD(renderSceneLoader);
  FIELD(chestRewardsLeftCountTextField);
  FIELD(mainPrizeProbabilityTextField);
  FIELD(mainPrizeProbabilityTextFieldFormat);
  FIELD(mainPrizePanel);
  FIELD(chestRewardMainPrizeHolder);
  FIELD(openFreeButton);
  FIELD(noThanksButton);
  FIELD(rewardedButton);
  FIELD(openSound);
  FIELD(rewardChestAnimationOpenTime);
  FIELD(rewardChestAnimationHideTime);
  FIELD(rewardChestItemDropHolder);
  FIELD(rewardChestItemDropTime);
  FIELD(objectsToToggleOnDropReward);
  FIELD(objectsSystemsToToggleOnShowChest);
  FIELD(levelUpFX);
  FIELD(currencyAnimator);
  FIELD(nitroAnimator);
  FIELD(shieldAnimator);
  FIELD(currencyIndicator);
  FIELD(nitroIndicator);
  FIELD(shieldIndicator);
}

static void SetActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (const Ref<SceneObject>& object : objects) object->SetActive(active);
}

void Screen::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  for (const auto& button : closeButtons) button->Clicked.Subscribe<&Screen::CloseWindow>(this);
  noThanksButton->Clicked.Subscribe<&Screen::CloseWindow>(this);
  openFreeButton->Clicked.Subscribe<&Screen::OpenRewardChest>(this);
  // The chest scene may finish loading after ShowRewardChest has run. ShowChest does nothing
  // without the scene, so it is called again from here.
  renderSceneLoader->Loaded.Subscribe<&Screen::ShowChest>(this);
  for (const auto& counter : {currencyIndicator, nitroIndicator, shieldIndicator})
    counter->SetManualUpdateModeState(true);
}

void Screen::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  // Compared as objects: new parameters start from their resolver's chest, while the same ones
  // must not restart a chest that is being opened.
  const Ref<Parameters> last = std::exchange(parameters_, As<Parameters>(parameters));
  if (!parameters_) throw ArgumentError("chests need the mission that was won");
  if (parameters_ == last) return;  // who comes back finds the chests as he left them
  chestRewardResolver = parameters_->Chests;
  const std::optional<RewardItem>& first = parameters_->FirstReward;
  for (const auto& counter : {currencyIndicator, nitroIndicator, shieldIndicator}) {
    // The first reward is in the total before its chest is opened, so its counter holds it back.
    // With a total of 500 and 50 of it in the chest, 450 is shown until FlyIcons counts up to 500.
    const bool isUntold = first && CounterOf(*first) == &*counter;
    counter->SetValue(counter->CurrentAmount() - (isUntold ? first->Amount : 0));
  }
  SetActive(objectsToToggleOnDropReward, false);
  ShowRewardChest();
}

// ---- A closed chest ----

Ref<RewardChestRenderScene> Screen::Chests() const { return RewardChestRenderScene::In(*renderSceneLoader); }

void Screen::ShowChest() {
  using Chest = RewardChestRenderScene::ERewardChestType;
  // Indexed by the chest's position, 0 to 2; a fourth chest would need an entry here.
  static constexpr Chest chests[]{Chest::Small, Chest::Medium, Chest::Big};
  if (const auto scene = Chests())
    scene->ShowChestReward(chests[chestRewardResolver.CurrentRewardChestIndex()]);
}

void Screen::ShowRewardChest() {
  const int index = chestRewardResolver.CurrentRewardChestIndex();
  // Frees the guard that the last opening set; otherwise OpenRewardChest would return at once for
  // this chest.
  isOpening_ = false;
  ShowMainPrize();
  ShowChest();
  // Counted from one: the chest with index 0 shows 1.
  chestRewardsLeftCountTextField->SetValue(std::to_string(index + 1));
  SetActive(objectsSystemsToToggleOnShowChest, true);

  const bool isFree = IsFree();
  openFreeButton->sceneObject().SetActive(isFree);
  noThanksButton->sceneObject().SetActive(!isFree);
  rewardedButton->sceneObject().SetActive(!isFree);
  if (isFree) return;
  levelUpFX();
  const EAdPlacementType place = chestRewardResolver.RewardChest().AdPlacementType;
  // Done anew for each chest that isn't free, since the ad placement belongs to the chest.
  rewardedButton->Init(place, Bind<&Screen::OnAdAnswered>(this), false);
  The::AdEvents()->RewardedAdOfferPresented.Invoke(place);
}

void Screen::ShowMainPrize() {
  const std::optional<RewardItem>& prize = chestRewardResolver.MainPrize();
  mainPrizePanel->SetActive(prize.has_value());
  // The exchange comes before the check for an empty prize, so that absence is remembered too: a
  // prize that goes and comes back is built again.
  const bool isShown = std::exchange(shownMainPrize_, prize) == prize;  // made anew, it is blank for a moment
  if (!prize) return;
  if (!isShown)
    RewardItemContentUIBase::Show(*chestRewardMainPrizeHolder, *parameters_->RewardItemsUIContentConfig,
                                  {*prize});
  // Set even if the prize is the same, since the chance belongs to the chest.
  mainPrizeProbabilityTextField->SetValue(
      mainPrizeProbabilityTextFieldFormat.Formatted({chestRewardResolver.RewardChest().DropChanceToDisplay}));
}

// ---- An open one ----

void Screen::OnAdAnswered(bool earned) {
  // An answer may come after the screen was closed or while a chest is opening; it is then
  // dropped, and the ad isn't counted. An ad that earned nothing leaves the chest closed.
  if (!earned || isOpening_ || !parameters_) return;
  // Counted before the opening, so the ad is recorded even if no reward comes out.
  SpecialLevelsRewardsHelper::OnRewardedAdWasWatchedToGetChestReward(
      parameters_->SpecialLevelConfig->gameMode);
  OpenRewardChest();
}

void Screen::OpenRewardChest() {
  // Tests and sets the guard in one step, so a second click ends here. The parameters are checked
  // first, so a closed screen doesn't set it.
  if (!parameters_ || std::exchange(isOpening_, true)) return;
  // The free chest merely shows a reward that the player already has; for the others the resolver
  // is asked now, before any animation, so leaving midway doesn't undo it.
  const std::optional<RewardItem> reward =
      IsFree() ? parameters_->FirstReward : chestRewardResolver.TryGiveCurrentChestReward();
  if (!reward) {
    LogError("No reward was given from chest!");
    // A free chest hides this button, so it is shown here to give a way out. With the guard
    // released, the chest can also be tried again.
    noThanksButton->sceneObject().SetActive(true);
    isOpening_ = false;
    return;
  }
  PlayOpening(*reward).Forget();
}

// The reward is taken by value, because the caller's own copy is gone once this coroutine waits.
Task<> Screen::PlayOpening(RewardItem reward) {
  const CancelToken life = Life();
  SetActive(objectsSystemsToToggleOnShowChest, false);
  for (SceneObject* button :
       {&noThanksButton->sceneObject(), &openFreeButton->sceneObject(), &rewardedButton->sceneObject()})
    button->SetActive(false);
  if (const auto chests = Chests()) chests->PlayOpenCurrentChestRewardAnimation();
  openSound.Play();
  {
    // Ends with the braces, so input is blocked for the first wait and not for the drop.
    const WindowInputBlock block(this);  // nobody leaves before he has seen what it is
    co_await Delay(rewardChestAnimationOpenTime, TimeFlow::Unscaled, life);
  }
  // The screen may have been closed during the wait, and DropReward needs the parameters.
  if (!parameters_) co_return;
  Task<> dropped = DropReward(reward);
  // Both times count from the start of the opening: with 1.5 s to open and 4 s to hide, 2.5 s
  // remain here. The hide time must therefore not be the shorter one.
  co_await Delay(rewardChestAnimationHideTime - rewardChestAnimationOpenTime, TimeFlow::Unscaled, life);
  if (const auto chests = Chests()) chests->PlayHideCurrentChestRewardAnimation();
  // The next chest waits for the drop to end, so that its objects are switched off before the new
  // chest appears.
  co_await dropped;
  if (!parameters_) co_return;
  // Moves on to the next chest; false means that there is none left, and the screen closes itself.
  if (chestRewardResolver.TrySelectNextChestIndex()) {
    ShowRewardChest();
  } else {
    CloseWindow();
  }
}

Task<> Screen::DropReward(RewardItem reward) {
  SetActive(objectsToToggleOnDropReward, true);
  RewardItemContentUIBase::Show(*rewardChestItemDropHolder, *parameters_->RewardItemsUIContentConfig,
                                {reward});
  FlyIcons(reward);
  co_await Delay(rewardChestItemDropTime, TimeFlow::Unscaled, Life());
  SetActive(objectsToToggleOnDropReward, false);
}

// Null for rewards without a counter here, such as items. Holding back the first reward and
// counting it up both ask this function, so they agree on the counter.
CurrencyItemIndicatorBase* Screen::CounterOf(const RewardItem& reward) const {
  if (reward.RewardItemType == ERewardItemType::Currency) return &*currencyIndicator;
  if (reward.RewardItemType != ERewardItemType::Booster) return nullptr;
  if (reward.BoosterType == EBoosterType::Nitro) return &*nitroIndicator;
  return reward.BoosterType == EBoosterType::Shield ? &*shieldIndicator : nullptr;
}

void Screen::FlyIcons(const RewardItem& reward) {
  CurrencyItemIndicatorBase* counter = CounterOf(reward);
  if (!counter) return;
  const bool isMoney = counter == &*currencyIndicator;
  const auto& icons = isMoney                       ? currencyAnimator
                      : counter == &*nitroIndicator ? nitroAnimator
                                                    : shieldAnimator;
  // The total already includes the reward, so the count starts below it: 7 shields after a reward
  // of 2 run from 5 to 7. For money the second argument is fixed, so it doesn't grow with the sum.
  counter
      ->CountWithIcons(icons, isMoney ? 15 : reward.Amount, counter->CurrentAmount() - reward.Amount,
                       counter->CurrentAmount())
      .Forget();
}

void Screen::CloseWindow() {
  // Buttons and the end of the last chest both lead here; taking the parameters out lets the first
  // call through and makes later ones return, so windowClosing runs once. The local copy keeps
  // them alive until then.
  const auto parameters = std::exchange(parameters_, nullptr);
  if (!parameters) return;
  AddShownWindowDisableInputOverride();  // no chest can be paid any more
  // Who leaves the first chest closed has its reward all the same.
  for (const auto& counter : {currencyIndicator, nitroIndicator, shieldIndicator})
    counter->SetManualUpdateModeState(false);
  parameters->windowClosing();
}

}  // namespace Ortavia::Velodash
