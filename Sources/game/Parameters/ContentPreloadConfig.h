// What is loaded before it is needed.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/RemoteConfigs/ListConverters.h"
#include "Sources/game/RemoteConfigs/SerializableRestriction.h"

namespace engine {
// Declared only, since this header uses the type just as the argument of AssetRef; code that works
// with the objects themselves needs the full definition.
class SceneObject;
}

namespace Ortavia::Velodash {

class ContentPreloadConfig : public engine::Asset {
 public:
  std::vector<engine::AssetRef<engine::SceneObject>> GameObjectsToPreload;

  static engine::Ref<ContentPreloadConfig> Instance();

  REFLECTED(ContentPreloadConfig);
};

}  // namespace Ortavia::Velodash
