/*
 * Runs the screen after a lost mission and reports the player's choice through two callbacks. Both
 * buttons only start the hiding; the callback runs in OnWindowHidden, where _isRetrying picks
 * OnRetry or OnContinue. The military base variant adds a headline and a count that runs from the
 * full number of targets down to those left. ApplyWindowParameters stores that full number, which
 * the tween and the bar read later.
 */
#include "Sources/game/SpecialLevels/UI/SpecialLevelFailedScreenUI.h"

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/Values/EAdPlacementType.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(SpecialLevelFailedScreenUIBase) {
  BASE(UIScreenWithoutWayBack);
  FIELD(tapToContinueButton);
  FIELD(retryButton);
}
REFLECT(MilitaryBaseModeLevelFailedScreenUI) {
  BASE(SpecialLevelFailedScreenUIBase);
  FIELD(headline);
  FIELD(targetsLeftText);
  FIELD(targetsBar);
  FIELD(countDownTime);
}

void SpecialLevelFailedScreenUIBase::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  tapToContinueButton->Clicked.Subscribe<&SpecialLevelFailedScreenUIBase::Leave>(this);
  retryButton->Init(EAdPlacementType::SpecialLevelRetry,
                    Bind<&SpecialLevelFailedScreenUIBase::OnRetryAnswered>(this), false);
}

void SpecialLevelFailedScreenUIBase::OnWindowShown() {
  UIScreenWithoutWayBack::OnWindowShown();
  The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::SpecialLevelRetry);
}

void SpecialLevelFailedScreenUIBase::Leave() {
  // A second tap while the window is already going does nothing.
  if (!IsHidingOrHidden()) Hide();
}

void SpecialLevelFailedScreenUIBase::OnRetryAnswered(bool earned) {
  if (!earned) return;
  // Set before Leave, because OnWindowHidden reads it. It still counts if the window was already
  // hiding when the answer came.
  _isRetrying = true;
  Leave();
}

void SpecialLevelFailedScreenUIBase::OnWindowHidden() {
  // Taken before the base call, so the callbacks stay in reach whatever the base does with its
  // parameters.
  const auto parameters = As<Parameters>(WindowParameters());
  UIScreenWithoutWayBack::OnWindowHidden();
  if (!parameters) return;
  if (_isRetrying) {
    parameters->OnRetry();
  } else {
    parameters->OnContinue();
  }
}

void MilitaryBaseModeLevelFailedScreenUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  SpecialLevelFailedScreenUIBase::ApplyWindowParameters(parameters);
  const auto own = As<Parameters>(parameters);
  const auto mode = own ? own->SpecialLevelConfig->ModeParameters<MilitaryBaseGameModeParameters>() : nullptr;
  numberOfTargets_ = mode ? mode->NumberOfTargetsToDestroy() : 0;
  ShowTargetsLeft(numberOfTargets_);
  // At most a fifth is left: with 20 targets, 4 left gives 20 <= 20 and "Nearly!", 5 left gives 25
  // and "Not this time!".
  const bool isNearLoss = own && own->TargetsLeft * 5 <= numberOfTargets_;
  headline->SetValue(isNearLoss ? Localization::LocalizedText("nearly", "Nearly!")
                                : Localization::LocalizedText("not_this_time", "Not this time!"));
}

void MilitaryBaseModeLevelFailedScreenUI::OnWindowShown() {
  SpecialLevelFailedScreenUIBase::OnWindowShown();
  const auto own = As<Parameters>(WindowParameters());
  if (!own) return;
  Tween::Make(this, countDownTime, [this, left = own->TargetsLeft](float way) {
    ShowTargetsLeft(RoundToInt(Lerp(float(numberOfTargets_), float(left), way)));
  })->SetUnscaled();
}

void MilitaryBaseModeLevelFailedScreenUI::ShowTargetsLeft(int left) {
  targetsLeftText->SetValue(std::to_string(left));
  // The bar shows the share that was hit: 5 left of 20 gives 0.75. The max keeps a count of 0 from
  // dividing by zero.
  targetsBar->SetNormalizedValue(1 - float(left) / float(std::max(numberOfTargets_, 1)));
}

}  // namespace Ortavia::Velodash
