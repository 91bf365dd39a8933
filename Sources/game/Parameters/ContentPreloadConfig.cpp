/*
 * Registers the list of objects to preload for reflection and fetches the asset that holds it by a
 * fixed path.
 */
#include "Sources/game/Parameters/ContentPreloadConfig.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/assets/Assets.h"

namespace Ortavia::Velodash {

REFLECT(ContentPreloadConfig) {
  BASE(Asset);
  FIELD(GameObjectsToPreload);
}

engine::Ref<ContentPreloadConfig> ContentPreloadConfig::Instance() {
  return engine::Assets::Get<ContentPreloadConfig>("Parameters/ContentPreloadConfig");
}

}  // namespace Ortavia::Velodash
