/*
 * Lets the player fire nitro in a race with a click or the space key, and offers charges for an ad
 * once they run out. OnEnable decides whether the button has any use, and Enable then shows it and
 * starts listening. A click activates the booster and joins the update layer, where UpdateObject
 * drains the progress bar until the timer stops. The end of the effect arrives separately as a
 * race event, which leads back to the ready button, to the ad or to Disable.
 */
#include "Sources/game/Boosters/UI/NitroBoosterActivateButton.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoosterDefinitionExtensions.h"
#include "Sources/game/Boosters/BoosterTimerInfoProvider.h"
#include "Sources/game/Boosters/NitroBoosterImplementation.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Time/GamePause.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "engine/core/Format.h"
#include "engine/host/Input.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(NitroBoosterActivateButton) {
  BASE(Component);
  FIELD(activeNitroButton);
  FIELD(getNitroRewardedButton);
  FIELD(inactiveStateObject);
  FIELD(activeStateObject);
  FIELD(activeNitroProgressBar);
  FIELD(nitroBoosterChangesAmountTextFields);
  FIELD(chargesAmountFormat);
  FIELD(nitroRewardedAmountFormat);
  FIELD(nitroRewardedAmount);
  FIELD(mouseHint);
}

using Nitro = NitroBoosterActivateButton;

// Null when there is no nitro definition. IsOffered tests for that, and the other callers run only
// after it has said yes.
Ref<NitroBoosterDefinition> Nitro::Definition() const {
  return As<NitroBoosterDefinition>(
      The::BoostersParameters()->GetBoosterDefinitionByBoosterType(EBoosterType::Nitro));
}
int Nitro::Charges() {
  return The::PlayerProfile()->BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Nitro);
}
// Charges in hand count even while boosters are still locked: with 2 charges the button is
// offered, with 0 it is not. A nitro that starts by itself with the level needs no button.
bool Nitro::IsOffered() const {
  const BoostersParameters& boosters = *The::BoostersParameters();
  Ref<NitroBoosterDefinition> nitro = Definition();
  return boosters.internalData.BoostersEnabled && nitro && nitro->IsBoosterEnabled() &&
         !nitro->IsActivatedAutomaticallyOnLevelStart() && (boosters.IsBoostersUnlocked() || Charges() > 0);
}

void Nitro::OnEnable() {
  rewardedADPresentationEventWasSent = false;
  getNitroRewardedButton->sceneObject().SetActive(false);
  if (!IsOffered()) return Disable();
  IsRewardedEnabledToGainChargesDuringRace =
      Definition()->internalData.isRewardedEnabledToGainChargesDuringRace;
  if (IsRewardedEnabledToGainChargesDuringRace) {
    // The action given here pauses the game and OnRewardedAdEnded lifts the pause again, so that
    // method has to be reached however the ad ends.
    getNitroRewardedButton->Init(EAdPlacementType::NitroBoosterActivationButton,
                                 {this, [] { The::GamePause()->Enable(); }},
                                 Bind<&Nitro::OnRewardedAdEnded>(this), false);
  } else if (Charges() < 1) {
    // With no charges and no ad to earn them, the button could do nothing for the whole race.
    return Disable();
  }
  Enable();
  SetBurning(false);
  // Has to follow Enable and SetBurning, since it locks the button and hides the numbers, which
  // those two would undo.
  if (Charges() == 0) OfferAd();
}
void Nitro::OnDisable() {
  Disable();
  LayerComponent::OnDisable();
}

/// Who drives with a mouse has no finger left.
void Nitro::OnUpdate() {
  // A step of 0 means that time stands still, and the key is dead then. It goes through the
  // button's own click, so the checks in OnClicked hold for it too.
  if (isEnabled_ && Time::Step() > 0 && Input::WentDown(Key::Space))
    activeNitroButton->SimulateOnPointerClicked();
}

void Nitro::Enable() {
  isEnabled_ = true;
  listens_.To<&Nitro::OnChargesAmountChanged>(The::ItemEvents()->BoostersChargesAmountChanged, this);
  listens_.To<&Nitro::OnEffectEnded>(The::RaceEvents()->PlayerBoosterEffectEnded, this);
  listens_.To<&Nitro::Disable>(The::RaceEvents()->PlayerFinished, this);
  listens_.To<&Nitro::OnClicked>(activeNitroButton->Clicked, this);
  activeNitroButton->sceneObject().SetActive(true);
  if (mouseHint) mouseHint->SetActive(Input::HasMouse());
  ShowCharges(Charges());
  SetChargesShown(true);
}
// May be called at any time and more than once. The buttons are hidden even if Enable never ran,
// as OnEnable relies on that when it gives up early. Only the first call after Enable drops the
// subscriptions.
void Nitro::Disable() {
  activeNitroButton->sceneObject().SetActive(false);
  getNitroRewardedButton->sceneObject().SetActive(false);
  if (!std::exchange(isEnabled_, false)) return;
  listens_.Clear();
}

void Nitro::SetBurning(bool burning) {
  isButtonActive = burning;
  inactiveStateObject->SetActive(!burning);
  activeStateObject->SetActive(burning);
  // The lock keeps a second nitro from being fired on top of the burning one.
  activeNitroButton->SetInteractable(!burning);
}
void Nitro::ShowCharges(int amount) {
  for (const auto& label : nitroBoosterChangesAmountTextFields)
    label->SetValue(Format(chargesAmountFormat, amount));
}
void Nitro::SetChargesShown(bool shown) {
  for (const auto& label : nitroBoosterChangesAmountTextFields) label->sceneObject().SetActive(shown);
}

void Nitro::OnClicked() {
  const int charges = Charges();
  if (isButtonActive || charges < 1 || The::PlayerCar()->IsRespawning()) return;
  Ref<NitroBoosterDefinition> definition = Definition();
  auto nitro = As<NitroBoosterImplementation>(
      BoosterDefinitionExtensions::GetBoosterImplementationFor(definition, The::PlayerCar()));
  // Uses as many charges as one level allows, but no more than there are: of 5 charges with 3
  // allowed it takes 3, of 2 it takes 2.
  nitro->ActivateBooster(std::min(definition->NumberOfChargesAllowedToUsePerLevel(), charges));
  // Must be set before the layer is joined, because UpdateObject uses it without a test.
  boosterTimerInfoProvider = nitro->BoosterTimerInfoProvider();
  JoinLayer(EUpdateLayer::LateUpdate);
  SetBurning(true);
}
void Nitro::UpdateObject(float) {
  if (!boosterTimerInfoProvider->IsActive()) return LeaveLayer();
  // The bar shows what is left: at a progress of 0.25 it is filled to 0.75.
  activeNitroProgressBar->fillAmount = 1 - boosterTimerInfoProvider->NormalizedProgress();
}

void Nitro::OnChargesAmountChanged(EBoosterType type, int amount) {
  if (type == EBoosterType::Nitro) ShowCharges(amount);
}
// Only here does the button turn from burning to ready during a race. UpdateObject merely stops
// moving the bar when the timer ends.
void Nitro::OnEffectEnded(EBoosterType type) {
  if (type != EBoosterType::Nitro) return;
  SetBurning(false);
  if (Charges() > 0) return;
  IsRewardedEnabledToGainChargesDuringRace ? OfferAd() : Disable();
}

void Nitro::OfferAd() {
  activeNitroButton->SetInteractable(false);
  getNitroRewardedButton->sceneObject().SetActive(true);
  SetChargesShown(false);
  nitroRewardedAmount->SetValue(
      Format(nitroRewardedAmountFormat, Definition()->BoosterChargesAmountGivenForRewardedAd()));
  // The offer can come back several times in one race, after each empty nitro or failed ad, but it
  // is reported once for each OnEnable.
  if (std::exchange(rewardedADPresentationEventWasSent, true)) return;
  The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::NitroBoosterActivationButton);
}
// The pause is lifted first, whatever the result. The button is then unlocked for the case that
// there are charges. If the ad brought nothing and there are still 0, OfferAd locks it again and
// puts the ad button back.
void Nitro::OnRewardedAdEnded(bool rewarded) {
  The::GamePause()->Disable();
  getNitroRewardedButton->sceneObject().SetActive(false);
  activeNitroButton->SetInteractable(true);
  if (rewarded) {
    PlayerProfile& profile = *The::PlayerProfile();
    profile.BoostersChargesData().AddBoosterCharges(EBoosterType::Nitro,
                                                    Definition()->BoosterChargesAmountGivenForRewardedAd(),
                                                    EBoosterUnlockCurrencySource::Ads);
    // OfferAd hid the labels. This only brings them back, while their number is written by
    // ShowCharges.
    SetChargesShown(true);
  } else if (Charges() == 0) {
    OfferAd();
  }
}

}  // namespace Ortavia::Velodash
