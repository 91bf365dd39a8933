/*
 * Lets the player open chests whose contents are fixed in advance by order, not by chest. A click
 * or a finished ad goes from ChestOpenableItem through openCallback to OnChestOpened, which takes
 * the next reward from the list, reports it and hands it back to that chest to show.
 * CurentRewardIndex counts the chests opened so far and decides which way on is offered. The
 * window ends through Finish, by a button or by itself after the last reward, and windowParameters
 * is empty from then on.
 */
#include "Sources/game/Screens/UnlockChestScreenUI.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ChestRewardPanel) {
  BASE(Component);
  FIELD(moneyRewardObj);
  FIELD(itemRewardObj);
  FIELD(moneyTxt);
  FIELD(itemTxt);
  FIELD(itemImg);
}
REFLECT(ChestOpenableItem) {
  BASE(Component);
  FIELD(openFreeBtn);
  FIELD(openAdsBtn);
  FIELD(closedState);
  FIELD(openedState);
  FIELD(rewardPanel);
  FIELD(openChestSound);
  FIELD(opened);
}
REFLECT(UnlockChestScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(finishDelay);
  FIELD(prizeImg);
  FIELD(prizeTxt);
  FIELD(prizeAhead);
  FIELD(prizeWon);
  FIELD(chests);
  FIELD(loseItBtn);
  FIELD(continueBtn);
  FIELD(onUnlock);
}

// Shared by the grand prize at the top and by a chest that holds an item, so both show the same
// icon and name for it.
static void ShowItem(Image& icon, Text& name, EUnlockableItemType itemType, int itemId) {
  icon.sprite =
      Assets::Get<Sprite>(UnlockItemTypeExtensions::GetItemIcon(itemType, itemId, icon.color).Address());
  name.SetValue(UnlockItemTypeExtensions::GetLocalizedItemName(itemType, itemId));
}

// ---- A chest ----

void ChestRewardPanel::ShowReward(const ChestReward& reward) {
  const bool isItem = reward.Type == EChestRewardType::Item;
  itemRewardObj->SetActive(isItem);
  moneyRewardObj->SetActive(!isItem);
  if (isItem) {
    ShowItem(*itemImg, *itemTxt, reward.ItemType, reward.ItemID);
  } else {
    moneyTxt->SetValue(std::to_string(reward.CurrencyAmount));
  }
}

void ChestOpenableItem::OnCreate() {
  // At once: a second finger must not find another one that is free.
  openFreeBtn->Clicked.Subscribe<&ChestOpenableItem::OnFreeClicked>(this);
  openAdsBtn->Init(EAdPlacementType::Chests, Bind<&ChestOpenableItem::OnAdAnswered>(this), false);
}

void ChestOpenableItem::OnFreeClicked() { openCallback(*this, false); }

void ChestOpenableItem::OnAdAnswered(bool earned) {
  // An ad that was not watched to its reward opens nothing. An answer that arrives for a chest
  // already open is dropped, or it would use up a second reward.
  if (!earned || isOpened_) return;
  openCallback(*this, true);
}

void ChestOpenableItem::SetOpened(bool isOpened) {
  isOpened_ = isOpened;
  openedState->SetActive(isOpened);
  closedState->SetActive(!isOpened);
}
// Brings the chest back to its first state, closed and free, so that the window can be used again
// for another list.
void ChestOpenableItem::Close() {
  SetOpened(false);
  SetAdsMode(false);
}
void ChestOpenableItem::Open(const ChestReward& reward) {
  SetOpened(true);
  rewardPanel->ShowReward(reward);
  openChestSound.Play();
  opened();
}
void ChestOpenableItem::SetAdsMode(bool isForAds) {
  openFreeBtn->sceneObject().SetActive(!isForAds);
  openAdsBtn->sceneObject().SetActive(isForAds);
}

// ---- Their window ----

void UnlockChestScreenUI::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  // Both buttons end the window in the same way; they differ in when ShowWayOn lets them be seen.
  for (const Ref<UI::AnimatedButton>& button : {loseItBtn, continueBtn})
    button->ClickAnimationCompleted.Subscribe<&UnlockChestScreenUI::Finish>(this);
  for (const Ref<ChestOpenableItem>& chest : chests)
    chest->openCallback = Bind<&UnlockChestScreenUI::OnChestOpened>(this);
}

void UnlockChestScreenUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  windowParameters = As<Parameters>(parameters);
  if (!windowParameters) throw ArgumentError("chests need something in them");
  CurentRewardIndex = 0;
  ShowWhetherPrizeIsWon(false);
  ShowItem(*prizeImg, *prizeTxt, windowParameters->itemType, windowParameters->itemId);
  for (size_t i = 0; i < chests.size(); ++i) {
    // Chests beyond the number of rewards stay out of sight: with 2 rewards and 3 chests the third
    // is hidden.
    chests[i]->sceneObject().SetActive(i < windowParameters->rewardList.size());
    chests[i]->Close();
  }
  ShowWayOn();
}

void UnlockChestScreenUI::ShowWhetherPrizeIsWon(bool isWon) {
  prizeAhead->SetActive(!isWon);
  prizeWon->SetActive(isWon);
}
void UnlockChestScreenUI::ShowWayOn() {
  loseItBtn->sceneObject().SetActive(CurentRewardIndex == 0);
  continueBtn->sceneObject().SetActive(CurentRewardIndex > 0);
}

void UnlockChestScreenUI::OnChestOpened(ChestOpenableItem& chest, bool forAd) {
  // Clicks are ignored once the window is finished or the rewards are used up. The latter matters
  // during finishDelay, when the parameters are still set but the index already equals the size of
  // the list.
  if (!windowParameters || CurentRewardIndex == windowParameters->rewardList.size()) return;
  // This reference keeps the parameters alive to the end of the method. The callbacks below may
  // lead to Finish, which clears the member, while reward still points into the list.
  const Ref<Parameters> parameters = windowParameters;
  // The index moves on before any callback runs, so a call that comes in meanwhile cannot take the
  // same reward twice.
  const ChestReward& reward = parameters->rewardList[CurentRewardIndex++];
  // After the first chest the rest cost an ad. This happens before the callbacks, so no free
  // button is left by the time they run.
  for (const Ref<ChestOpenableItem>& other : chests) other->SetAdsMode(true);
  parameters->onRewarded(reward,
                         forAd ? EItemUnlockCurrencySource::Ads : EItemUnlockCurrencySource::SoftCurrency);
  chest.Open(reward);
  if (reward.Type == EChestRewardType::Item) ShowWhetherPrizeIsWon(true);
  onUnlock();
  ShowWayOn();
  if (!forAd) IgnoreQuickTaps().Forget();
  // The offer is reported once per showing, when the first opened chest has turned the others into
  // ad chests.
  if (CurentRewardIndex == 1) The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::Chests);
  if (CurentRewardIndex == parameters->rewardList.size()) {
    // The tween changes nothing and serves as a timer. It runs unscaled, so a slowed or paused
    // game does not hold the window open.
    Tween::Make(this, finishDelay, [](float) {})
        ->SetUnscaled()
        ->OnComplete(Bind<&UnlockChestScreenUI::Finish>(this));
  }
}

/// Who taps twice means a chest that is free, and no ad.
Task<> UnlockChestScreenUI::IgnoreQuickTaps() {
  // A named local, because the block has to last until the wait of 0.6 seconds is over and the
  // coroutine ends.
  const WindowInputBlock block(this);
  co_await Delay(0.6, TimeFlow::Unscaled, Life());
}

void UnlockChestScreenUI::Finish() {
  // The parameters are taken out before the call, so a button pressed during finishDelay and the
  // timer after it together call onFinish once.
  if (auto parameters = std::exchange(windowParameters, nullptr)) parameters->onFinish();
}

}  // namespace Ortavia::Velodash
