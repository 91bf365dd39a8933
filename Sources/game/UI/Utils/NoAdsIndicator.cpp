/*
 * Keeps its object visible only while buying would still rid the player of ads, and switches it
 * off when the event says they are gone.
 */
#include "Sources/game/UI/Utils/NoAdsIndicator.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(NoAdsIndicator) { BASE(Component); }

void NoAdsIndicator::OnEnable() {
  auto ads = ParametersOf<AdsParameters>();
  // Parameters that aren't there count as a promise that isn't made. Leaving here happens before
  // the subscription, so OnDisable may run without one.
  if (The::PlayerProfile()->HideNoRewardAds() || !ads || !ads->data.NoAdsForAnyIAP) return Leave();
  The::EventManager()->NoRewardAdsDisabled.Subscribe<&NoAdsIndicator::Leave>(this);
}
void NoAdsIndicator::OnDisable() {
  The::EventManager()->NoRewardAdsDisabled.Unsubscribe<&NoAdsIndicator::Leave>(this);
}
void NoAdsIndicator::Leave() { sceneObject().SetActive(false); }

}  // namespace Ortavia::Velodash
