/*
 * Gives a track collectable its letter and model, and reports its pickup once, when the player's
 * car takes it. The race event carries the object itself, so listeners can read the letter from
 * it.
 */
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyCollectable.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/assets/Assets.h"
#include "engine/core/Map.h"
#include "engine/core/Strings.h"
#include "engine/json/Value.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(WordRallyCollectable) {
  BASE(CollectableOnTrackBase);
  FIELD(model);
  FIELD(collectSound);
}

void WordRallyCollectable::SetLetter(const std::string& letter) {
  letter_ = letter;
  model->SetMesh(engine::Assets::Get<engine::Mesh>("Models/Letters/" + engine::Upper(letter)));
}

void WordRallyCollectable::OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) {
  // The order matters: another car returns before the exchange, so the letter stays free for the
  // player. A second touch by the player finds the flag set.
  if (!collectingCar->Get<PlayerCarActor>() || std::exchange(_wasCollected, true)) return;
  The::RaceEvents()->LetterCollected.Invoke(this);
  The::EventManager()->InvokeCollectableCollected(this, {});
  collectSound.Play();
}

}  // namespace Ortavia::Velodash
