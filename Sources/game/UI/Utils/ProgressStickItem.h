// Steps of several: the stars of a rating, the stages of an upgrade.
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

/// Makes as many as are needed.
class ProgressStickBar : public engine::Component {
 public:
  engine::Ref<engine::Transform> itemParent;  // none: its own
  engine::Ref<ProgressStickItem> itemPrefab;

  /// So many of them filled. What is more than `max` is hidden.
  void SetValue(int current, int max);
  /// The one with that number, from 1; RangeError when there is none.
  void HighlightValue(int value);
  void LockAll();
  void ClearAll();
  const std::vector<engine::Ref<ProgressStickItem>>& SpawnedItems() const { return spawnedItems_; }

 private:
  std::vector<engine::Ref<ProgressStickItem>> spawnedItems_;
  REFLECTED(ProgressStickBar);
};

}  // namespace Ortavia::UI
