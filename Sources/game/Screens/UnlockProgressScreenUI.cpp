/*
 * Fills a bar from the old progress to the new one and, if it reaches 1, swaps it for a panel
 * where an ad wins the item. The end of the animation and the continue button both arrive at
 * OnFilled, which either leaves or opens that panel. From there the way out is Claim or NoThanks,
 * and both go through Continue. Continue empties windowParameters, and the handlers take that as a
 * sign that the decision has been made.
 */
#include "Sources/game/Screens/UnlockProgressScreenUI.h"

#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UnlockProgressScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(progressPanel);
  FIELD(unlockPanel);
  FIELD(progressBar);
  FIELD(progressTxt);
  FIELD(oneMoreRace);
  FIELD(rewardItemIcon);
  FIELD(rewardItemTxt);
  FIELD(continueBtn);
  FIELD(refuseBtn);
  FIELD(recieveBtn);
  FIELD(fillSound);
  FIELD(unlockedSound);
  FIELD(claimSound);
  FIELD(onUnlock);
}

void UnlockProgressScreenUI::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  continueBtn->Clicked.Subscribe<&UnlockProgressScreenUI::OnFilled>(this);
  LeaveBy<&UnlockProgressScreenUI::NoThanks>(refuseBtn, this);
  recieveBtn->Init(EAdPlacementType::ClaimReward, Bind<&UnlockProgressScreenUI::Claim>(this), false);
}

void UnlockProgressScreenUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  // The old parameters are kept for a comparison. The same object with the unlock panel open means
  // a return to this window, so the bar must not fill again; a new object starts over.
  const Ref<Parameters> last = std::exchange(windowParameters, As<Parameters>(parameters));
  if (!windowParameters) throw ArgumentError("a bar that fills needs an item");
  if (windowParameters == last && unlockPanel->ActiveSelf()) return;  // who comes back finds his prize
  const auto [itemType, itemId, start, finish] =
      std::tuple(windowParameters->itemType, windowParameters->itemId, windowParameters->startProgress,
                 windowParameters->finishProgress);
  progressPanel->SetActive(true);
  unlockPanel->SetActive(false);
  rewardItemIcon->sprite = Assets::Get<Sprite>(
      UnlockItemTypeExtensions::GetItemIcon(itemType, itemId, rewardItemIcon->color).Address());
  rewardItemTxt->SetValue(UnlockItemTypeExtensions::GetLocalizedItemName(itemType, itemId));

  // A filling left from an earlier showing would go on writing to the bar and would call OnFilled
  // for the new item.
  if (filling_) filling_->Kill();
  ShowProgress(start);
  fillSound.Play();
  const RewardsAndProgressionData& rules = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  // True when this race did not fill the bar but another step would: with a step of 0.25, a finish
  // of 0.8 shows the hint and 0.5 does not.
  oneMoreRace->SetActive(finish < 1 && finish + rules.DefaultProgressUnlockStep >= 1);
  // Here t runs from 0 to 1. From 0.4 to 0.6, a t of 0.5 gives 0.5, which ShowProgress writes as
  // 50.
  Ref<Tween> fill = Tween::Make(this, rules.ProgressFillDuration, [this, start, finish](float t) {
    ShowProgress(start + (finish - start) * t);
  });
  Ref<Sequence> filling = Sequence::Make(this);
  filling->Append(fill->SetEase(Ease::InSine));
  // A bar that stays short rests for half a second before the window leaves. A full one opens the
  // prize at once.
  if (finish < 1) filling->AppendInterval(0.5f);
  filling->SetUnscaled()->OnComplete(Bind<&UnlockProgressScreenUI::OnFilled>(this));
  filling_ = filling;
}

void UnlockProgressScreenUI::ShowProgress(float progress) {
  progressBar->SetNormalizedValue(progress);
  progressTxt->SetLabelTextArgs({RoundToInt(progress * 100)});
}

void UnlockProgressScreenUI::OnFilled() {
  // The button and the end of the animation may both come here, so the second one can find the
  // decision already made.
  if (!windowParameters) return;
  if (windowParameters->finishProgress < 1) return Continue();
  // Also for who is in a hurry: nobody shall miss what he has earned.
  if (!unlockPanel->ActiveSelf()) OpenUnlockPanel();
}

void UnlockProgressScreenUI::OpenUnlockPanel() {
  // The continue button can open the panel while the bar is still moving. The animation has to end
  // then, as it has nothing more to show.
  filling_->Kill();
  progressPanel->SetActive(false);
  unlockPanel->SetActive(true);
  onUnlock();
  unlockedSound.Play();
  // If the bar fills while the window is not shown, nobody sees the offer. OnWindowShown reports
  // it later, when the window appears with the panel open.
  if (IsShown()) The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::ClaimReward);
}

void UnlockProgressScreenUI::OnWindowShown() {
  UIScreenWithoutWayBack::OnWindowShown();
  if (unlockPanel->ActiveSelf())
    The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::ClaimReward);
}

void UnlockProgressScreenUI::Continue() {
  // Emptied before OnFinish runs, so a second click, or a call back into this window, finds
  // nothing left to finish.
  const auto parameters = std::exchange(windowParameters, nullptr);
  if (!parameters) return;
  AddShownWindowDisableInputOverride();
  parameters->OnFinish();
}

void UnlockProgressScreenUI::NoThanks() {
  if (!windowParameters) return;
  // The type and id are copied because Continue drops the parameters, while ItemLost still needs
  // both afterwards. OnSkipped has to come before Continue for the same reason.
  const auto [itemType, itemId] = std::pair(windowParameters->itemType, windowParameters->itemId);
  windowParameters->OnSkipped(itemType, itemId);
  Continue();
  The::ItemEvents()->ItemLost.Invoke(itemId, itemType, EUnlockSource::Progress,
                                     EItemUnlockCurrencySource::Ads);
}

void UnlockProgressScreenUI::Claim(bool earned) {
  // Without a finished ad the panel stays as it is, and the player may try again or refuse.
  if (!earned || !windowParameters) return;
  windowParameters->OnAdsWatched(windowParameters->itemType, windowParameters->itemId);
  claimSound.Play();
  Continue();
}

}  // namespace Ortavia::Velodash
