#include "Sources/game/Collectables/Core/CollectableInstantiation.h"

#include "Sources/game/Collectables/Core/Placement.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

Task<> CollectableInstantiation::Instantiate(Ref<Placement> placement, CollectableParameters parameters) {
  Ref<SceneObject> object =
      co_await Assets::Instantiate(parameters._prefabAssetReference, &placement->transform());
  if (!object) co_return;
  if (auto collectable = object->Get<ICollectable>()) collectable->Init(placement, parameters);
}

}  // namespace Ortavia::Velodash
