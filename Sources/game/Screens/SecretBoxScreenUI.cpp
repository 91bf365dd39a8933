/*
 * Plays the opening of a secret box whose contents the player already owns, then shows them and
 * lets the player go on or double them through an ad. ApplyWindowParameters starts OpenBox, a
 * chain of waits that runs whether or not the box's scene has loaded; ShowBox catches up when it
 * has. Continuing or an earned ad leads to Leave once, which flies the icons, counts the
 * indicators up and hides the screen. _times and hasChosen_ tie the two ways out together.
 */
#include "Sources/game/Screens/SecretBoxScreenUI.h"

#include "Sources/game/Boosters/BoosterTypeExtensions.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemPreview.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/core/Log.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(SecretBoxScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(_rewardItemPreviewDatas);
  FIELD(_playerCurrencyIndicator);
  FIELD(_playerBoosterIndicatorShield);
  FIELD(_playerBoosterIndicatorNitro);
  FIELD(_playerPremiumCurrencyIndicator);
  FIELD(_secretBoxLoader);
  FIELD(_rewardItemPreviewContainer);
  FIELD(_continueButton);
  FIELD(_doubleRewardsButton);
  FIELD(_saluteObject);
  FIELD(_secretBoxOpenSound);
  FIELD(_rewardDoubleSound);
  FIELD(_rewardClaimedSound);
  FIELD(_chest);
  FIELD(_openSoundDelay);
  FIELD(_moveSecretBoxDelay);
  FIELD(_showRewardDelay);
  FIELD(_showButtonsDelay);
  FIELD(_movedBoxPosition);
  FIELD(_movedBoxScale);
  FIELD(_mostIcons);
}
REFLECT(SecretBoxScreenUI::RewardItemPreviewData) {
  FIELD(rewardItemType);
  FIELD(boosterType);
  FIELD(preview);
  FIELD(currencyAnimator);
}

// ---- What the player has ----

std::vector<Ref<CurrencyItemIndicatorBase>> SecretBoxScreenUI::Counters() const {
  std::vector<Ref<CurrencyItemIndicatorBase>> counters = {
      _playerCurrencyIndicator, _playerBoosterIndicatorShield, _playerBoosterIndicatorNitro};
  if (_playerPremiumCurrencyIndicator) counters.push_back(_playerPremiumCurrencyIndicator);
  return counters;
}

/// Null for what has none.
CurrencyItemIndicatorBase* SecretBoxScreenUI::CounterOf(const RewardItem& reward) const {
  if (reward.RewardItemType == ERewardItemType::Currency) return &*_playerCurrencyIndicator;
  if (reward.RewardItemType == ERewardItemType::PremiumCurrency && _playerPremiumCurrencyIndicator)
    return &*_playerPremiumCurrencyIndicator;
  if (reward.RewardItemType != ERewardItemType::Booster) return nullptr;
  if (BoosterTypeExtensions::IsShield(reward.BoosterType)) return &*_playerBoosterIndicatorShield;
  return BoosterTypeExtensions::IsNitro(reward.BoosterType) ? &*_playerBoosterIndicatorNitro : nullptr;
}

int SecretBoxScreenUI::SumFor(const CurrencyItemIndicatorBase& counter,
                              const std::vector<RewardItem>& rewards) const {
  int sum = 0;
  for (const RewardItem& reward : rewards) {
    // Compared by address, so rewards with no counter, which give null, add nothing.
    if (CounterOf(reward) == &counter) sum += reward.Amount;
  }
  return sum;
}
EAdPlacementType SecretBoxScreenUI::AdPlacement() const { return EAdPlacementType::SecretBoxRewardDoubled; }
int SecretBoxScreenUI::AmountBefore(const CurrencyItemIndicatorBase& counter) const {
  // CurrentAmount has to hold the box's rewards and the later ones already; this takes both off
  // again. With 650 held, 100 from the box and 50 to come later, it is 500. Doubled, 750 are held
  // and 200 come off for the box, which is 500 again.
  return counter.CurrentAmount() - SumFor(counter) * _times -
         SumFor(counter, _windowParameters->laterRewards);
}

// ---- The box ----

void SecretBoxScreenUI::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  _continueButton->Clicked.Subscribe<&SecretBoxScreenUI::OnContinueClicked>(this);
  _doubleRewardsButton->Init(AdPlacement(), Bind<&SecretBoxScreenUI::OnAdAnswered>(this), false);
  _secretBoxLoader->Loaded.Subscribe<&SecretBoxScreenUI::ShowBox>(this);
  // The values are set by this screen, as the real amounts are ahead of what the player has seen.
  for (const auto& counter : Counters()) counter->SetManualUpdateModeState(true);
}

void SecretBoxScreenUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  _windowParameters = As<Parameters>(parameters);
  // Later steps use _windowParameters unchecked, so parameters of another type can't be let
  // through.
  if (!_windowParameters) throw ArgumentError("a secret box needs something in it");
  for (const auto& counter : Counters()) {
    // Hidden with the old amount until ShowRewards brings back those that gain something.
    counter->SetValue(AmountBefore(*counter));
    counter->sceneObject().SetActive(false);
  }
  _rewardItemPreviewContainer->sceneObject().SetActive(false);
  _saluteObject->SetActive(false);
  ShowButtons(false);
  // If the scene isn't there yet, the Loaded event calls ShowBox later.
  if (_secretBoxLoader->IsLoaded()) ShowBox();
  OpenBox().Forget();
}

void SecretBoxScreenUI::ShowBox() {
  const auto chests = RewardChestRenderScene::In(*_secretBoxLoader);
  if (!chests) return;
  chests->ShowChestReward(_chest);
  // The scene came after OpenBox had reached its own call, which found no chests, so the opening
  // is played here.
  if (_isSecretBoxOpened) chests->PlayOpenCurrentChestRewardAnimation();
}

Task<> SecretBoxScreenUI::OpenBox() {
  const CancelToken life = Life();
  co_await Delay(0.7, life);
  _isSecretBoxOpened = true;
  if (const auto chests = RewardChestRenderScene::In(*_secretBoxLoader))
    chests->PlayOpenCurrentChestRewardAnimation();
  // The tween moves nothing and serves as a timer, so that the sound's delay runs beside the waits
  // below and doesn't lengthen them.
  Tween::Make(this, _openSoundDelay, [](float) {})->SetUnscaled()->OnComplete({this, [this] {
                                                                                 _secretBoxOpenSound.Play();
                                                                               }});
  co_await Delay(_moveSecretBoxDelay, life);
  Transform& box = _secretBoxLoader->transform();
  // The move lasts as long as the wait after it, so the rewards appear when the box has arrived.
  Tween::Scale(box, _movedBoxScale, _showRewardDelay)->SetEase(Ease::InBack);
  Tween::Anchor(box, _movedBoxPosition, _showRewardDelay)->SetEase(Ease::InBack);
  _saluteObject->SetActive(true);
  co_await Delay(_showRewardDelay, life);
  ShowRewards();
  co_await Delay(_showButtonsDelay, life);
  ShowButtons(true);
}

// ---- What is in it ----

void SecretBoxScreenUI::ShowRewards() {
  for (const RewardItem& reward : _windowParameters->rewards) {
    const auto kind =
        std::ranges::find_if(_rewardItemPreviewDatas, [&](const auto& data) { return data.IsFor(reward); });
    if (kind == _rewardItemPreviewDatas.end()) {
      LogError("Error. Can't find preview for reward.");
      continue;
    }
    const auto preview = Instantiate(kind->preview, &*_rewardItemPreviewContainer);
    preview->Setup(reward, RewardItemPreview::EStyle::Default);
    // With two rewards of one kind, the icons start from the later tile.
    if (kind->currencyAnimator) kind->currencyAnimator->CurrencyStart = preview->Get<RectTransform>();
    _rewardItemPreviews.push_back(preview);
  }
  _rewardItemPreviewContainer->sceneObject().SetActive(true);
  // Counters that just the later rewards would change stay hidden.
  for (const auto& counter : Counters()) counter->sceneObject().SetActive(SumFor(*counter) > 0);
}

void SecretBoxScreenUI::ShowButtons(bool show) {
  _doubleRewardsButton->sceneObject().SetActive(show);
  _continueButton->sceneObject().SetActive(show);
}

// ---- The way on ----

void SecretBoxScreenUI::OnContinueClicked() {
  // The box is tested first, so a click before the opening doesn't use up the choice.
  if (_isSecretBoxOpened && !std::exchange(hasChosen_, true)) Leave().Forget();
}

void SecretBoxScreenUI::OnAdAnswered(bool earned) {
  // `exchange` hands back the old value, so a second answer of this kind stops here. An ad that
  // wasn't earned stops earlier, with _times untouched.
  if (!earned || std::exchange(_times, 2) == 2) return;
  _windowParameters->onDoubled();
  _rewardDoubleSound.Play();
  for (const auto& preview : _rewardItemPreviews) preview->MarkAsDoubled();
  // If Leave is already running, it isn't started again, but it reads _times anew after its first
  // wait, so a doubling before that still shows in the counters.
  if (!std::exchange(hasChosen_, true)) Leave().Forget();
}

Task<> SecretBoxScreenUI::Leave() {
  const CancelToken life = Life();
  AddShownWindowDisableInputOverride();
  _rewardClaimedSound.Play();
  Tween::Scale(_secretBoxLoader->transform(), 0, 0.2f)->SetEase(Ease::InBack);
  // The doubled amounts are seen for a moment.
  Tween::Scale(*_rewardItemPreviewContainer, 0, 0.3f)->SetEase(Ease::InBack)->SetDelay(0.4f);
  for (const RewardItemPreviewData& kind : _rewardItemPreviewDatas) {
    int sum = 0;
    for (const RewardItem& reward : _windowParameters->rewards) {
      if (kind.IsFor(reward)) sum += reward.Amount;
    }
    // Caps the number of icons, not the reward: with _mostIcons at 20, 150 doubled to 300 sends
    // 20.
    if (kind.currencyAnimator && sum > 0)
      kind.currencyAnimator->PlayCurrency(std::min(sum * _times, _mostIcons));
  }
  // Covers the 0.4 delay and the 0.3 shrink of the tiles.
  co_await Delay(0.7, TimeFlow::Unscaled, life);
  for (const auto& counter : Counters()) {
    const int before = AmountBefore(*counter);
    counter->SetValueAnimated(before, before + SumFor(*counter) * _times, 0.8f);
  }
  // As long as the counting, so the window hides on the final amounts.
  co_await Delay(0.8, TimeFlow::Unscaled, life);
  Hide();
}

}  // namespace Ortavia::Velodash
