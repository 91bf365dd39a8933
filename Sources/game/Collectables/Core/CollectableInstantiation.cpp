/*
 * Loads a collectable's prefab under its placement, marks the placement as awaiting meanwhile,
 * then initialises the result.
 */
#include "Sources/game/Collectables/Core/CollectableInstantiation.h"

#include "Sources/game/Collectables/Core/Placement.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

Task<Ref<SceneObject>> CollectableInstantiation::Instantiate(Ref<Placement> placement,
                                                             CollectableParameters parameters) {
  placement->SetAwaiting(true);
  Handle<SceneObject> handle = Assets::Instantiate(parameters._prefabAssetReference, &placement->transform());
  // This only waits for the end, and the result is taken below; awaiting the handle directly would
  // let a failed load leave before the placement is released.
  co_await handle.Ended();
  if (placement) placement->SetAwaiting(false);
  Ref<SceneObject> object = co_await handle;
  if (!object) co_return nullptr;
  if (auto collectable = object->Get<ICollectable>()) collectable->Init(placement, parameters);
  co_return object;
}

}  // namespace Ortavia::Velodash
