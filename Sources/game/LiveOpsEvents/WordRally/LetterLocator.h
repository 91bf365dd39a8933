// Lays out the letters of a race.
#pragma once

#include <vector>

#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {
class Placement;
class WordRallyCollectable;
struct CollectableParameters;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::LiveOpsEvents {

class WordRallyStep;

/// All of them show the next letter that the word needs. They go when it is complete.
class LetterLocator final : public engine::Object {
 public:
  /// On the places that are free on the current track, from end to end. Fewer when there are fewer.
  void StartLocating(engine::Ref<WordRallyStep> step, size_t maxLettersCount);
  void StopLocating();
  /// The word has one letter more.
  void Refresh();

 private:
  engine::Task<> Place(engine::Ref<Placement> placement, CollectableParameters parameters);

  std::vector<engine::Ref<WordRallyCollectable>> _activeCollectables;
  engine::Ref<WordRallyStep> step_;  // unset between races
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
