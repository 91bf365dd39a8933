/*
 * Shows the consumables won, one preview for each kind, and hands them out on a claim, doubled
 * after an ad seen to its end. ClaimAndClose keeps a strict order: the counters are held, the
 * reward is claimed, and then icons fly for the difference. Rewards handed out early by GiveNow
 * are kept back from the counters until the claim or the close.
 */
#include "Sources/game/Screens/RewardsPopups/DefaultConsumablesRewardPopup.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/UI/Utils/OpensLater.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash {

REFLECT(RewardPreview) {
  BASE(Component);
  FIELD(type);
  FIELD(text);
  FIELD(animator);
  FIELD(currencyIndicator);
}
REFLECT(DefaultConsumablesRewardPopup) {
  BASE(RewardPopupBase);
  FIELD(buttonRewardsAds);
  FIELD(adPlacementType);
  FIELD(rewardItemSource);
  FIELD(rewardItemSourceX2);
  FIELD(defaultColor);
  FIELD(doubleRewardsColor);
  FIELD(closeAvailabilityDelay);
}

// ---- One kind of reward ----

static RewardItem::Sum SumOf(const std::vector<RewardItem>& rewards, RewardIconType type) {
  using Kind = ERewardItemType;
  switch (type) {
    case RewardIconType::Currency:
      return RewardItem::AccumulateRewardItems(rewards, Kind::Currency, ECurrencyType::Money);
    case RewardIconType::Nitro:
      return RewardItem::AccumulateRewardItems(rewards, Kind::Booster, EBoosterType::Nitro);
    case RewardIconType::Shield:
      return RewardItem::AccumulateRewardItems(rewards, Kind::Booster, EBoosterType::Shield);
    case RewardIconType::MonthlyEventCurrency:
      return RewardItem::AccumulateRewardItems(rewards, Kind::MonthlyEventCurrency);
    case RewardIconType::AdSkipTickets:
      return RewardItem::AccumulateRewardItems(rewards, Kind::AdsSkipTicket);
    case RewardIconType::PremiumCurrency:
      return RewardItem::AccumulateRewardItems(rewards, Kind::PremiumCurrency);
    case RewardIconType::RandomDetailCommon:
      return RewardItem::AccumulateRewardItems(rewards, ERarity::Common);
    case RewardIconType::RandomDetailRare:
      return RewardItem::AccumulateRewardItems(rewards, ERarity::Rare);
    case RewardIconType::RandomDetailLegendary:
      return RewardItem::AccumulateRewardItems(rewards, ERarity::Legendary);
  }
  // Reached only by a value outside the enum. Show takes the empty sum as nothing won.
  return {};
}

void RewardPreview::Show(const std::vector<RewardItem>& rewards, int times, engine::Color color) {
  const RewardItem::Sum sum = SumOf(rewards, type);
  const bool isWon = sum && sum->Amount > 0;
  // Holds the plain amount whatever times is: 50 shown twice over reads "100", but won_ stays 50.
  // That is what GiveNow has given, and so what KeepBack has to hide.
  won_ = isWon ? sum->Amount : 0;
  sceneObject().SetActive(isWon);
  if (currencyIndicator) currencyIndicator->sceneObject().SetActive(isWon);
  if (!isWon) return;
  text->SetValue(std::to_string(sum->Amount * times));
  text->color = color;
}

// Relies on won_ from the last Show. Passing 0 lifts what was kept back.
void RewardPreview::KeepBack(bool keep) {
  if (currencyIndicator && animator) currencyIndicator->KeepBack(keep ? won_ : 0);
}
void RewardPreview::HoldCounter() {
  if (!currencyIndicator || !animator) return;
  // The starting point from which FlyToCounter works out the gain, so it has to be read before the
  // reward is given.
  amountBefore_ = currencyIndicator->ToldAmount();
  currencyIndicator->SetManualUpdateModeState(true);
}
void RewardPreview::FlyToCounter() {
  if (!currencyIndicator || !animator) return;
  // The gain is measured on the counter, not taken from the reward. From 100 to 350 it is 250 and
  // ShowGift gets the limit of 10; from 100 to 103 it gets 3.
  const int more = currencyIndicator->CurrentAmount() - amountBefore_;
  // Nothing was added, so no flight starts and manual mode is ended here.
  if (more <= 0) return currencyIndicator->SetManualUpdateModeState(false);
  currencyIndicator->ShowGift(animator, amountBefore_, std::min(more, 10)).Forget();
}

// ---- The popup ----

using Popup = DefaultConsumablesRewardPopup;

void Popup::InitInternal() {
  RewardPopupBase::InitInternal();
  previews = sceneObject().GetAllInChildren<RewardPreview>(true);
}

void Popup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  RewardPopupBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  if (!own) return LogWrongParameters();
  ShowAmounts(1, defaultColor);
  // Comes after ShowAmounts, which sets the won_ that is kept back.
  for (const auto& preview : previews) preview->KeepBack(own->IsGiven);
  // A reward that is only shown can be closed without the delay.
  if (!own->SkipRewardGiving) UI::OpenLater(buttonClose, closeAvailabilityDelay);
  buttonRewardsAds->sceneObject().SetActive(own->ShowDoubleRewardButton);
  if (own->ShowDoubleRewardButton)
    buttonRewardsAds->Init(adPlacementType, engine::Bind<&Popup::HandleButtonClaimRewardsAds>(this), true);
}

void Popup::ShowAmounts(int times, engine::Color color) {
  auto own = engine::As<Parameters>(WindowParameters());
  for (const auto& preview : previews) preview->Show(own->RewardItems, times, color);
}

/// Who doesn't claim what he has is told of it all the same.
void Popup::Hide() {
  if (!IsClaimed()) {
    for (const auto& preview : previews) preview->KeepBack(false);
  }
  RewardPopupBase::Hide();
}

void Popup::HandleButtonClaimRewardsAds(bool rewardedWasFullyViewed) {
  // An ad that was broken off changes nothing: the popup stays open and the plain claim is still
  // possible.
  if (!rewardedWasFullyViewed || IsClaimed()) return;
  ShowAmounts(2, doubleRewardsColor);
  ClaimAndClose(2).Forget();
}

void Popup::GiveRewards(int times) {
  auto own = engine::As<Parameters>(WindowParameters());
  // What the player already has, by GiveNow or otherwise, must not be given a second time.
  if (!own || own->SkipRewardGiving || own->IsGiven) return;
  // A source from the parameters goes before the popup's own.
  const ERewardItemSource source = times > 1 ? own->OverrideItemSourceX2.value_or(rewardItemSourceX2)
                                             : own->OverrideItemSource.value_or(rewardItemSource);
  // Multiplies copies, so the parameters keep the plain amounts: 50 becomes 100 here, while
  // own->RewardItems still says 50.
  for (RewardItem reward : std::vector(own->RewardItems)) {
    reward.Amount *= times;
    RewardItemExtensions::TryGiveReward(reward, source, 1);
  }
}

// Needs OverrideItemSource: value() throws when it is empty, as the parameters know nothing of the
// popup's default source.
void Popup::Parameters::GiveNow() {
  IsGiven = true;
  for (const RewardItem& reward : RewardItems)
    RewardItemExtensions::TryGiveReward(reward, OverrideItemSource.value(), 1);
  // Saved at once, so that the reward outlasts a game that ends before the claim.
  The::PlayerProfile()->Save();
}

engine::Task<> Popup::ClaimAndClose(int times) {
  // Both the claim button and the ad lead here, and the second to come must do nothing.
  if (IsClaimed()) co_return;
  buttonRewardsAds->SetInteractable(false);
  for (const auto& preview : previews) preview->HoldCounter();
  // Has to stand between HoldCounter and FlyToCounter, which compare the counter before and after
  // it.
  Claim(times);
  for (const auto& preview : previews) preview->FlyToCounter();
  soundRewardClaimed.Play();
  // Leaves the icons a second to fly before the popup closes.
  co_await engine::Delay(1, Life());
  Close();
}

}  // namespace Ortavia::Velodash
