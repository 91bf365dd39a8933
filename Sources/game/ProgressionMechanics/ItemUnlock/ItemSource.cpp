/*
 * Links the ItemSource objects into one list as they are constructed, newest first, and finds one
 * by its source.
 */
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"

namespace Ortavia::Velodash {

// Constant initialisation makes this null before static constructors in other files push onto it.
static constinit const ItemSource* first = nullptr;

ItemSource::ItemSource(EUnlockSource source) : source_(source), next_(std::exchange(first, this)) {}

const ItemSource* ItemSource::Of(EUnlockSource source) {
  const ItemSource* found = first;
  while (found && found->source_ != source) found = found->next_;
  return found;
}

}  // namespace Ortavia::Velodash
