/*
 * Puts a preview object on the player's car for boosters that will start by themselves with the
 * level. Activate shows those that have charges and then listens for changes in charges, which can
 * add more through Show. The start of the race or of a level transition leads to End, which
 * removes them all.
 */
#include "Sources/game/Boosters/BoostersStartScreenPreview.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

void BoostersStartScreenPreview::Activate() {
  // The flag is never reset, so a second call does nothing, even after End; another start needs a
  // new object.
  if (std::exchange(isActivated, true)) return;
  listens_.To<&BoostersStartScreenPreview::OnChargesChanged>(The::ItemEvents()->BoostersChargesAmountChanged,
                                                             this);
  listens_.To<&BoostersStartScreenPreview::End>(The::RaceEvents()->RaceStarted, this);
  listens_.To<&BoostersStartScreenPreview::End>(The::LevelEvents()->LevelTransitionStarted, this);
  const BoostersChargesGameData& charges = The::PlayerProfile()->BoostersChargesData();
  for (const auto& definition : The::BoostersParameters()->m_BoosterDefinitions) {
    if (definition->IsBoosterEnabled() && charges.GetBoosterChargesAmount(definition->BoosterType()) > 0) {
      Show(*definition);
    }
  }
}

void BoostersStartScreenPreview::OnChargesChanged(EBoosterType type, int) {
  if (auto definition = The::BoostersParameters()->GetBoosterDefinitionByBoosterType(type)) Show(*definition);
}

void BoostersStartScreenPreview::Show(const BoosterDefinitionBase& definition) {
  // The map check keeps it to one preview per type, however often the charges change.
  if (!definition.IsActivatedAutomaticallyOnLevelStart() ||
      definition.NumberOfChargesAllowedToUsePerLevel() < 1 || !definition.m_BoosterPreviewPrefab ||
      boosterTypeToBoosterPreviewObjectMap.contains(definition.BoosterType())) {
    return;
  }
  auto preview = Assets::Get<SceneObject>(definition.m_BoosterPreviewPrefab.Address());
  // Nothing is entered in the map here, so a later change in charges tries again.
  if (!preview) return;
  boosterTypeToBoosterPreviewObjectMap.emplace(definition.BoosterType(),
                                               Instantiate(preview, &The::PlayerCar()->transform()));
}

void BoostersStartScreenPreview::End() {
  // Whichever of the two ending events comes first also cancels the other, and no change in
  // charges can add a preview afterwards.
  listens_.Clear();
  for (const auto& [type, preview] : boosterTypeToBoosterPreviewObjectMap) Destroy(preview);
  boosterTypeToBoosterPreviewObjectMap.clear();
}

}  // namespace Ortavia::Velodash
