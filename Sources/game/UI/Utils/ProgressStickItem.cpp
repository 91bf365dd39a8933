/*
 * Shows progress as a row of sticks, each in one of four states. The bar spawns sticks when it
 * lacks them, keeps them for later and sets the state of each; the stick turns that into objects
 * switched on and off. SetValue writes all states anew, so highlights and locks have to come after
 * it.
 */
#include "Sources/game/UI/Utils/ProgressStickItem.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::UI {

REFLECT(ProgressStickItem) {
  BASE(Component);
  FIELD(emptyState);
  FIELD(fillState);
  FIELD(highlightState);
  FIELD(lockState);
}
REFLECT(ProgressStickBar) {
  BASE(Component);
  FIELD(itemParent);
  FIELD(itemPrefab);
}

void ProgressStickItem::SetState(State state) {
  const std::pair<State, const decltype(emptyState)*> states[] = {{State::Empty, &emptyState},
                                                                  {State::Fill, &fillState},
                                                                  {State::Highlight, &highlightState},
                                                                  {State::Lock, &lockState}};
  // The lists are gone through in order, so an object belongs in one only: a later list would
  // switch it off again.
  for (const auto& [its, objects] : states)
    for (const auto& object : *objects) object->SetActive(its == state);
}

using State = ProgressStickItem::State;

void ProgressStickBar::SetValue(int current, int max) {
  // Sticks are only added here. With five spawned, SetValue(2, 3) fills two, empties one and hides
  // two.
  while (std::ssize(spawnedItems_) < max)
    spawnedItems_.push_back(Instantiate(itemPrefab, itemParent ? &*itemParent : &transform()));
  for (int i = 0; i < std::ssize(spawnedItems_); ++i) {
    spawnedItems_[size_t(i)]->sceneObject().SetActive(i < max);
    spawnedItems_[size_t(i)]->SetState(i < current ? State::Fill : State::Empty);
  }
}
void ProgressStickBar::HighlightValue(int value) {
  if (value < 1 || value > std::ssize(spawnedItems_))
    throw engine::RangeError("there is no stick " + std::to_string(value));
  spawnedItems_[size_t(value - 1)]->SetState(State::Highlight);
}
void ProgressStickBar::LockAll() {
  for (const auto& item : spawnedItems_) item->SetState(State::Lock);
}
void ProgressStickBar::ClearAll() {
  for (const auto& item : std::exchange(spawnedItems_, {})) DestroyNow(&item->sceneObject());
}

}  // namespace Ortavia::UI
