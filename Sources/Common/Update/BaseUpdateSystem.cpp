#include "Sources/Common/Update/BaseUpdateSystem.h"

#include <algorithm>

using engine::Ref;

namespace Ortavia {

void BaseUpdateSystem::UpdateObject(float deltaTime) {
  if (m_IsPaused) return;
  size_t count = updatables.size();
  for (size_t i = 0; i < count; ++i) {
    Ref<::IUpdatable> turn = updatables[i];  // it may remove itself, and be held by nobody else
    if (!turn || turn->CanBeRemovedFromUpdate()) {
      updatables[i] = nullptr;
    } else {
      turn->UpdateObject(deltaTime);
    }
  }
  std::erase_if(updatables, [](const Ref<::IUpdatable>& updatable) { return !updatable; });
}

void BaseUpdateSystem::AddToUpdate(const Ref<::IUpdatable>& object) {
  if (object && std::ranges::find(updatables, object) == updatables.end()) updatables.push_back(object);
}

void BaseUpdateSystem::RemoveFromUpdate(const Ref<::IUpdatable>& object) {
  if (auto found = std::ranges::find(updatables, object); found != updatables.end()) *found = nullptr;
}

void BaseUpdateSystem::Clear() { std::ranges::fill(updatables, nullptr); }

}  // namespace Ortavia
