/*
 * Finds the implementation for a definition by trying its type, nitro first and then shield. The
 * player's car hands out the one it keeps, while for another car two calls make two objects, each
 * with its own activation state.
 */
#include "Sources/game/Boosters/BoosterDefinitionExtensions.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoosterServiceProviders.h"
#include "Sources/game/Boosters/NitroBoosterImplementation.h"
#include "Sources/game/Boosters/ShieldBoosterImplementation.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"

using namespace engine;

namespace Ortavia::Velodash {

Ref<IBoosterImplementation> BoosterDefinitionExtensions::GetBoosterImplementationFor(
    const Ref<BoosterDefinitionBase>& definition, const Ref<CarActor>& car) {
  auto player = As<PlayerCarActor>(car);
  if (auto nitro = As<NitroBoosterDefinition>(definition)) {
    // The definition only picks the kind here; its values aren't passed on to the player's own
    // implementation.
    if (player) return player->Boosters()->Nitro().GetDefaultBoosterImplementation();
    return New<NitroBoosterImplementation>(nitro, car);
  }
  if (auto shield = As<ShieldBoosterDefinition>(definition)) {
    if (player) return player->Boosters()->Shield().GetDefaultBoosterImplementation();
    return New<ShieldBoosterImplementation>(shield, car);
  }
  LogError("Can't find booster implementation for booster of type: " + NameOf(definition->BoosterType()));
  return nullptr;
}

}  // namespace Ortavia::Velodash
