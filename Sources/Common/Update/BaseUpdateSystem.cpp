/*
 * Ticks a list of objects in the order in which they joined, and lets them change that list
 * meanwhile. Leaving only empties a slot, so no index shifts under the running loop, and the pass
 * closes the gaps at its end.
 */
#include "Sources/Common/Update/BaseUpdateSystem.h"
#include "engine/scene/OnlySeen.h"

#include <algorithm>

using engine::Ref;

namespace Ortavia {

void BaseUpdateSystem::UpdateObject(float deltaTime) {
  left_.clear();
  if (m_IsPaused) return;
  isInPass_ = true;
  // Objects that join during the pass are appended beyond this count. The loop goes by index
  // because such a push_back may move the vector's storage.
  const size_t count = updatables.size();
  for (size_t i = 0; i < count; ++i) {
    if (!updatables[i]) {
      updatables[i] = nullptr;  // it may have been destroyed
      continue;
    }
    ::IUpdatable& turn = *updatables[i];
    if (turn.CanBeRemovedFromUpdate()) {
      updatables[i] = nullptr;
    } else {
      turn.UpdateObject(deltaTime);
    }
  }
  isInPass_ = false;
  left_.clear();
  std::erase_if(updatables, [](const Ref<::IUpdatable>& updatable) { return !updatable; });
}

void BaseUpdateSystem::AddToUpdate(const Ref<::IUpdatable>& object) {
  if (!object || engine::OnlySeen::Rests(*object)) return;
  if (updatables.empty()) updatables.reserve(64);  // some join in the midst of a physics step
  if (std::ranges::find(updatables, object) == updatables.end()) updatables.push_back(object);
}

void BaseUpdateSystem::Remove(Ref<::IUpdatable>& object) {
  // Keeps a removed object alive until the pass is over, as it may be the one whose UpdateObject
  // is running.
  if (isInPass_) left_.push_back(object);
  object = nullptr;
}

void BaseUpdateSystem::RemoveFromUpdate(const Ref<::IUpdatable>& object) {
  if (auto found = std::ranges::find(updatables, object); found != updatables.end()) Remove(*found);
}

void BaseUpdateSystem::Clear() {
  for (Ref<::IUpdatable>& object : updatables) Remove(object);
}

}  // namespace Ortavia
