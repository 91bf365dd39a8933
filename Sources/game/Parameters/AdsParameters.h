// How often ads may interrupt the player.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"

namespace Ortavia::Velodash {

/// Seconds of game time, and numbers of levels.
struct AdsParametersData {
  int InterstitialFirstShowCooldown = 0;  // after the start of the game
  int InterstitialCooldownFromLastShow = 0, InterstitialCooldownFromLastRewarded = 0;
  int CarOfferScreenMaxAdsCount = 2;

  bool InterstitialOnCrashEnabled = false;  // read once, at the start
  bool QuickBrakePopupEnabled = false;
  float QuickBrakePopupDuration = 0;  // before the interstitial, and again after it
  float NitroBrakePopupDuration = 0;  // before the one after a crash
  float NitroAfterPauseDuration = 0;  // of the nitro that makes up for it
  float InterstitialAfterCrashDelay = 0;
  int DisabledForNumberOfLevelsFromInstall = 0, DisabledForNumberOfLevelsFromStartup = 0;
  float CooldownFromLastCrash = 0;

  bool NoAdsForAnyIAP = false;  // else only what is sold for it takes the ads away
  bool EnableAdsBannerInEditor = false;
  bool IsGadsmeEnabled = false;  // stored, not used
  int ShowBannerAfterCompletedLevelsCount = 0;
  bool InterstitialAfterRaceResultsEnabled = false;  // there, and not on the way to the next level
  REFLECTED(AdsParametersData);
};
class AdsParameters final : public ConfigWithData<AdsParametersData> {
  REFLECTED(AdsParameters);
};

namespace The {
engine::Ref<class AdsParameters> AdsParameters();
}

}  // namespace Ortavia::Velodash
