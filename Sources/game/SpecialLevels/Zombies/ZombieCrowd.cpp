#include "Sources/game/SpecialLevels/Zombies/ZombieCrowd.h"

#include "engine/core/Memory.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ZombieCrowd) {
  BASE(Component);
  FIELD(zombies);
}

void ZombieCrowd::OnEnable() {
  here_ = SceneObject::Make(zombies->Name(), &transform());
  here_->transform().SetPose(Vec3(0), noTurn);  // they know their places in the world
  coming_ = Come();
}
void ZombieCrowd::OnDisable() {
  if (coming_.Running()) coming_.Stop();
  if (here_) Destroy(std::exchange(here_, nullptr));
}

/// One a frame, so that none takes long.
Routine ZombieCrowd::Come() {
  for (const Ref<SceneObject>& zombie : std::vector(zombies->transform().Children())) {
    Instantiate(zombie, &here_->transform());
    co_await NextFrame();
  }
  StockMemory();  // they took what the steps need in which they are hit
}

}  // namespace Ortavia::Velodash
