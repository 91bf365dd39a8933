/*
 * Decides at each enabling whether the badge stays: it goes off at once if such ads are hidden
 * already or the config doesn't grant this for any purchase, and otherwise waits for
 * NoRewardAdsDisabled.
 */
#include "Sources/game/NoAdsFlow/UI/NoAdsIndicator.h"

#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(NoAdsIndicator) { BASE(Component); }

void NoAdsIndicator::OnEnable() {
  if (The::PlayerProfile()->HideNoRewardAds() || !The::AdsParameters()->data.NoAdsForAnyIAP)
    return SwitchOff();
  listens_.To<&NoAdsIndicator::SwitchOff>(The::AdEvents()->NoRewardAdsDisabled, this);
}
void NoAdsIndicator::SwitchOff() { sceneObject().SetActive(false); }

}  // namespace Ortavia::Velodash
