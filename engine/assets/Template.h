// A tree of scene objects to make copies of.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// It stands outside every scene, and nothing in it runs.
class Template final : public Asset {
 public:
  Ref<SceneObject> root;
  REFLECTED(Template);
};

}  // namespace engine
