/*
 * Registers the ads settings and the asset that holds them for reflection, and gives the game an
 * accessor to the one loaded asset.
 */
#include "Sources/game/Parameters/AdsParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(AdsParametersData) {
  FIELD(InterstitialFirstShowCooldown);
  FIELD(InterstitialCooldownFromLastShow);
  FIELD(InterstitialCooldownFromLastRewarded);
  FIELD(CarOfferScreenMaxAdsCount);
  FIELD(InterstitialOnCrashEnabled);
  FIELD(QuickBrakePopupEnabled);
  FIELD(QuickBrakePopupDuration);
  FIELD(NitroBrakePopupDuration);
  FIELD(NitroAfterPauseDuration);
  FIELD(InterstitialAfterCrashDelay);
  FIELD(DisabledForNumberOfLevelsFromInstall);
  FIELD(DisabledForNumberOfLevelsFromStartup);
  FIELD(CooldownFromLastCrash);
  FIELD(NoAdsForAnyIAP);
  FIELD(EnableAdsBannerInEditor);
  FIELD(IsGadsmeEnabled);
  FIELD(ShowBannerAfterCompletedLevelsCount);
  FIELD(InterstitialAfterRaceResultsEnabled);
}
REFLECT(AdsParameters) {
  BASE(Asset);
  FIELD(data);
}

// Unset before the holders are made or when the asset couldn't be loaded, so check it before
// reading its data. Inside The the plain name means this function, hence the qualified name of the
// class.
engine::Ref<AdsParameters> The::AdsParameters() { return ParametersOf<Velodash::AdsParameters>(); }

}  // namespace Ortavia::Velodash
