/*
 * Shows one stage of the battle pass as a row with a free and a premium prize, and decides what a
 * click on either does. The row works out the state of both prizes from the season and passes it
 * to the cells through Init. A cell draws its state and reports clicks through
 * OnCollectButtonClickAction; the row then claims through the list, explains how to get the prize,
 * or offers premium. Rows and cells are reused for other stages, so everything they show has to be
 * set again by SetData or Refresh.
 */
#include "Sources/game/BattlePass/UI/BattlePassPrizeItem.h"

#include "Sources/game/BattlePass/UI/BattlePassHeader.h"
#include "Sources/game/BattlePass/UI/BattlePassPopups.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeContentUI.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeList.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BattlePassPrizeItem) {
  BASE(Component);
  FIELD(prizeItemType);
  FIELD(collectButton);
  FIELD(lockedStateObjects);
  FIELD(unlockedStateObjects);
  FIELD(claimedStateObjects);
  FIELD(lockedPurchasedStateObjects);
  FIELD(prizeContentHolder);
  FIELD(claimSound);
}
REFLECT(BattlePassCombinedPrizeItem) {
  BASE(ScrollRectItemContentBase);
  FIELD(freePrizeItem);
  FIELD(premiumPrizeItem);
  FIELD(reachedState);
  FIELD(lockedState);
  FIELD(stateNumberTextFields);
  FIELD(prizeIcon);
  FIELD(showBattlePassPopupSound);
}

// ---- A prize ----

using Item = BattlePassPrizeItem;

void Item::OnCreate() { collectButton->Clicked.Subscribe<&Item::OnClicked>(this); }

// Runs again at each refresh of the row, not just once, so it has to cope with a new prize as well
// as with the same one.
void Item::Init(const BattlePassPrizeSettings& prize, EState state) {
  battlePassPrizeSettings = prize;
  ShowPrize();
  SetState(state);
}

void Item::SetState(EState state) {
  currentState = state;
  const auto& seen = state == EState::Locked     ? lockedStateObjects
                     : state == EState::Unlocked ? unlockedStateObjects
                     : state == EState::Claimed  ? claimedStateObjects
                                                 : lockedPurchasedStateObjects;
  // A part may stand in several lists, so each is switched by whether the current state's list has
  // it, not by the list being walked. Take a padlock in both the Locked and the LockedPurchased
  // list: in state Locked it is set active on both visits. Switching whole lists on or off would
  // let the last one win and hide it.
  for (const auto* others :
       {&lockedStateObjects, &unlockedStateObjects, &claimedStateObjects, &lockedPurchasedStateObjects}) {
    for (const Ref<SceneObject>& part : *others) part->SetActive(std::ranges::find(seen, part) != seen.end());
  }
  // Locked prizes stay clickable, because their click shakes the cell and leads to an explanation
  // or an offer.
  collectButton->SetInteractable(state != EState::Claimed);
}

// Keeps one spawned copy for each template address and hides the one that is no longer used, so a
// reused cell doesn't instantiate the same template again. Without a loaded template the cell
// shows no content.
void Item::ShowPrize() {
  const auto source = BattlePassPreloadedPrizeContentUI::EnsureInstanceCreated()->GetBattlePassPrizeContentUI(
      battlePassPrizeSettings);
  const auto before = std::exchange(currentBattlePassPrizeContent, nullptr);
  if (source) {
    auto& own = spawnedContent_[battlePassPrizeSettings.PrizeContentPrefabAssetReference.Address()];
    if (!own) own = Instantiate(source, &*prizeContentHolder);
    currentBattlePassPrizeContent = own;
    own->SetPrizeData(battlePassPrizeSettings);
  }
  if (before != currentBattlePassPrizeContent) SetSeen(before, false);
  SetSeen(currentBattlePassPrizeContent, true);
}

void Item::OnClicked() {
  if (currentState == EState::Locked || currentState == EState::LockedPurchased) {
    if (shaking_) shaking_->Kill();
    // Three full swings that fade out. The angle is 0 at both ends, so the cell comes to rest
    // upright; a twelfth of the way in, the sine is 1 and the angle 4 * 11/12, about 3.67.
    shaking_ = Tween::Make(this, 0.4f, [this](float way) {
      transform().SetLocalRotation(
          Euler(0, 0, 4 * (1 - way) * std::sin(way * 6 * std::numbers::pi_v<float>)));
    });
    shaking_->SetUnscaled();
  }
  OnCollectButtonClickAction();
}

// Changes the looks only; the prize is given by the list's Claim. Setting the state first turns
// the button off, so a second click can't claim again.
void Item::ClaimPrize() {
  SetState(EState::Claimed);
  if (currentBattlePassPrizeContent) currentBattlePassPrizeContent->Unlock();
  claimSound.Play();
}

// ---- A stage ----

using Row = BattlePassCombinedPrizeItem;

void Row::OnCreate() {
  freePrizeItem->OnCollectButtonClickAction.Subscribe<&Row::OnFreePrizeClicked>(this);
  premiumPrizeItem->OnCollectButtonClickAction.Subscribe<&Row::OnPremiumPrizeClicked>(this);
}

// The data must be a PrizeItemData, as it is used untested. Stage index 0 shows the icon and no
// number, index 4 shows "5".
void Row::SetData(const Ref<engine::Object>& data) {
  currentPrizeItemData = As<PrizeItemData>(data);
  const int stageIndex = currentPrizeItemData->StageIndex;
  for (const auto& number : stateNumberTextFields)
    number->SetValue(stageIndex == 0 ? "" : std::to_string(stageIndex + 1));
  prizeIcon->SetActive(stageIndex == 0);
  Refresh();
}

// A row without data is idle between two stages and has nothing to refresh.
void Row::Refresh() {
  const auto season = The::BattlePassManager()->CurrentBattlePassSeason();
  if (!currentPrizeItemData || !season) return;
  using enum BattlePassPrizeItem::EState;
  const int stageIndex = currentPrizeItemData->StageIndex;
  const BattlePassStageSettings& stage =
      season->Stages().GetBattlePassSeasonStageByStageIndex(stageIndex).BattlePassStageSettings;
  // The current stage itself counts as reached: with current index 3, rows 0 to 3 are reached and
  // row 4 is not.
  const bool isReached = stageIndex <= season->Stages().CurrentStageIndex();
  reachedState->SetActive(isReached);
  lockedState->SetActive(!isReached);
  const auto claimed = [](bool isClaimed) { return isClaimed ? Claimed : Unlocked; };
  freePrizeItem->Init(stage.FreePrizeSettings,
                      isReached ? claimed(season->Claim().IsFreePrizeClaimedAtStage(stageIndex)) : Locked);
  // Without premium the prize is Locked even on a reached stage, so that a click offers premium.
  // With premium, a stage still ahead gives LockedPurchased, for which the click handler does
  // nothing beyond the cell's own shake.
  premiumPrizeItem->Init(stage.PremiumPrizeSettings,
                         !season->HasPremium() ? Locked
                         : isReached ? claimed(season->Claim().IsPremiumPrizeClaimedAtStage(stageIndex))
                                     : LockedPurchased);
}

// The row must sit somewhere below a BattlePassPrizeList, as the result is used untested.
BattlePassPrizeList& Row::List() const { return *GetInParents<BattlePassPrizeList>(); }

void Row::OnFreePrizeClicked() {
  if (freePrizeItem->PrizeItemState() == Item::EState::Unlocked) {
    List().Claim(currentPrizeItemData->StageIndex, *freePrizeItem);
  } else if (freePrizeItem->PrizeItemState() == Item::EState::Locked) {
    The::UIController()->ShowPopup<BattlePassGetPrizePopup>(EPopupShowingContexts::All);
  }
}

void Row::OnPremiumPrizeClicked() {
  if (premiumPrizeItem->PrizeItemState() == Item::EState::Unlocked) {
    List().Claim(currentPrizeItemData->StageIndex, *premiumPrizeItem);
  } else if (premiumPrizeItem->PrizeItemState() == Item::EState::Locked) {
    List().battlePassHeader->TryPurchasePremium().Forget();
    showBattlePassPopupSound.Play();
  }
}

}  // namespace Ortavia::Velodash
