/*
 * Brings an interstitial after a crash of the player's car and gives nitro in return. The
 * controller waits a configured delay, checks its conditions and opens the popup. The popup counts
 * down to the ad and, once the car is back on the road, pauses the game until a touch. Closing it
 * ends in OnWindowHidden, which lifts the pause and grants the nitro if the race is still on.
 */
#include "Sources/game/Level/CrashInterstitial.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Boosters/BoosterServiceProviders.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Time/GamePause.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CrashNitroPopup) {
  BASE(UIPopupWindowBase);
  FIELD(_unpauseGameButton);
  FIELD(_progressGroup);
  FIELD(_progressSlider);
  FIELD(_tutorialGroup);
}

// ---- Which crash leads to an ad ----

InterstitialOnCrashController::InterstitialOnCrashController(Ref<AdsParameters> adsParameters)
    : _parameters(std::move(adsParameters)), _cooldownTimer(New<BaseTimer>()) {
  using C = InterstitialOnCrashController;
  listens_.To<&C::HandleCarCrashed>(The::RaceEvents()->CarCrashed, this);
  listens_.To<&C::HandleLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
}

void InterstitialOnCrashController::HandleCarCrashed(const Ref<CarActor>& car, const CarCrashData&) {
  if (!As<PlayerCarActor>(car)) return;
  // The conditions are checked after the delay, not now. Two crashes in quick succession both get
  // this far, but the second then meets the cooldown that the first one started.
  CallActionDelayed(EUpdateLayer::Common, Bind<&InterstitialOnCrashController::TryShowInterstitial>(this),
                    _parameters->data.InterstitialAfterCrashDelay);
}
// Defeats count as well as victories, and the count starts from zero with this controller.
void InterstitialOnCrashController::HandleLevelCompleted(bool) { ++_completedLevelsInSession; }

bool InterstitialOnCrashController::IsCanShowInterstitial() const {
  const AdsParametersData& parameters = _parameters->data;
  // With a startup limit of 2, crashes lead to no ad until two levels have been completed in this
  // session. The limit from install is checked against the played levels in the same way.
  return _completedLevelsInSession >= parameters.DisabledForNumberOfLevelsFromStartup &&
         The::PlayedLevels()->CompletedLevelsCount() >= parameters.DisabledForNumberOfLevelsFromInstall &&
         !_cooldownTimer->IsActive() && !The::LevelChanger()->IsSpecialLevelSelected() &&
         The::AdsController()->IsInterstitialAvailable();
}

void InterstitialOnCrashController::TryShowInterstitial() {
  // Raised before the check, so listeners also hear of crashes that bring no ad.
  The::AdEvents()->AdPlacementView.Invoke(EAdType::Interstitial, interstitialOnCrashPlacement);
  if (!IsCanShowInterstitial()) return;
  auto popup = New<CrashNitroPopup::Parameters>();
  popup->ChangeStateDelay = _parameters->data.NitroBrakePopupDuration;
  popup->NitroDuration = _parameters->data.NitroAfterPauseDuration;
  The::UIController()->ShowPopup<CrashNitroPopup>(EPopupShowingContexts::All, popup);
  _cooldownTimer->Start(_parameters->data.CooldownFromLastCrash);
  AddToUpdate(EUpdateLayer::Common, _cooldownTimer);
}

// ---- The nitro that makes up for it ----

static bool IsRacing() {
  // Also false without a player car or a level, so code behind this check may use the car
  // directly.
  return The::PlayerCar() && Level::Current() && Level::Current()->IsStarted() &&
         !Level::Current()->IsCompleted();
}

void CrashNitroPopup::OnWindowShown() {
  UIPopupWindowBase::OnWindowShown();
  _tutorialGroup->SetActive(false);
  // Leaves before the ad is scheduled, so a popup that comes too late for the race brings none.
  if (!IsRacing()) return Hide();
  listens_.To<&CrashNitroPopup::OnCarRespawned>(The::RaceEvents()->CarRespawned, this);
  listens_.To<&CrashNitroPopup::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&CrashNitroPopup::Close>(The::RaceEvents()->PlayerFinished, this);
  listens_.To<&CrashNitroPopup::Close>(The::LevelEvents()->LevelCleared, this);

  auto parameters = As<Parameters>(WindowParameters());
  const float seconds = parameters ? parameters->ChangeStateDelay : 0;
  _progressGroup->SetActive(true);
  Tween::Make(this, seconds, [this](float done) { _progressSlider->SetNormalizedValue(done); });
  // The ad comes even if the player is back on the road, and has closed this, before the count has ended.
  CallActionDelayed(EUpdateLayer::Common, Bind<&CrashNitroPopup::HandOver>(Keep(this)), seconds);
  // The popup opens some time after the crash, so the car may be back already, and then its
  // CarRespawned event has passed.
  if (!The::PlayerCar()->IsRespawning()) PauseSoon().Forget();
}

void CrashNitroPopup::HandOver() {
  The::AdsController()->ForceShowInterstitial(EInterstitialType::CrashInterstitial);
  // The delayed call keeps this object, but the popup may have been destroyed during the
  // countdown, and its groups with it.
  if (!Destroyed()) _progressGroup->SetActive(false);
}

void CrashNitroPopup::OnCarRespawned(const Ref<CarActor>& car) {
  if (As<PlayerCarActor>(car)) PauseSoon().Forget();
}

Task<> CrashNitroPopup::PauseSoon() {
  co_await Delay(0.1, Life());
  // A popup closed during the wait has already been through OnWindowHidden, so nobody would lift a
  // pause that began now.
  if (!IsShown()) co_return;
  The::GamePause()->Enable();
  _tutorialGroup->SetActive(true);
  // Listened for from here on, so a touch before the pause doesn't close the popup.
  listens_.To<&CrashNitroPopup::Close>(_unpauseGameButton->PointerDownEventTriggered, this);
}

void CrashNitroPopup::OnWindowHidden() {
  UIPopupWindowBase::OnWindowHidden();
  listens_.Clear();
  _progressGroup->SetActive(false);
  _tutorialGroup->SetActive(false);
  The::GamePause()->Disable();
  auto parameters = As<Parameters>(WindowParameters());
  // The popup also closes when the level is completed or cleared; nitro is given only while a race
  // is running.
  if (parameters && IsRacing())
    The::PlayerCar()->Boosters()->Nitro().GiveAfterCrash(parameters->NitroDuration);
}

}  // namespace Ortavia::Velodash
