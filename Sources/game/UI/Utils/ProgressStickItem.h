// One step of several: a star of a rating, a stage of an upgrade.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Ortavia::UI {

class ProgressStickItem : public engine::Component {
 public:
  enum class State : int { Empty = 0, Fill = 1, Highlight = 2, Lock = 3 };
  std::vector<engine::Ref<engine::SceneObject>> emptyState, fillState, highlightState, lockState;
  /// Shows what belongs to it, and nothing of the others.
  void SetState(State state);
  REFLECTED(ProgressStickItem);
};

}  // namespace Ortavia::UI
