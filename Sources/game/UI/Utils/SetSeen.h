// Shows and hides parts of a window. Content may leave each of them out.
#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

inline void SetSeen(const engine::Ref<engine::SceneObject>& part, bool seen) {
  if (part) part->SetActive(seen);
}
template <class Component>
void SetSeen(const engine::Ref<Component>& part, bool seen) {
  if (part) part->sceneObject().SetActive(seen);
}
template <class Part>
void SetSeen(const std::vector<engine::Ref<Part>>& parts, bool seen) {
  for (const engine::Ref<Part>& part : parts) SetSeen(part, seen);
}

}  // namespace Ortavia::Velodash
