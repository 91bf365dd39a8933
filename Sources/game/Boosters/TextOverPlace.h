// Words that hang over a place in the world.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/OnlySeen.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash {

/// Its object stands at the place. The canvas with the text comes from below it and goes with it.
class TextOverPlace final : public engine::Component, public engine::OnlySeen {
 public:
  engine::Ref<engine::SceneObject> canvas;
  engine::Ref<engine::Text> text;
  float height = 0;  // of the words in metres, so that they shrink with the distance; 0: always the same size

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnLateUpdate() override;
  void OnDisable() override;
  void OnDestroy() override;
  REFLECTED(TextOverPlace);
};

}  // namespace Ortavia::Velodash
