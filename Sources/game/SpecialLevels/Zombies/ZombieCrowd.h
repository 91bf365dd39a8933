// Those who stand together on the road.
#pragma once

#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

/// While it is enabled its zombies are there, and all of them again the next time: who needs another lap
/// finds no empty town.
class ZombieCrowd final : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> zombies;  // a template: its children are copied

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::Routine Come();
  engine::Routine coming_;
  engine::Ref<engine::SceneObject> here_;
  REFLECTED(ZombieCrowd);
};

}  // namespace Ortavia::Velodash
