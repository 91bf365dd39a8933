/*
 * Puts letter collectables on free places of the track and keeps them showing the next letter of
 * the word. StartLocating begins a round and starts one asynchronous Place for each spot; Refresh
 * follows the progress of the word, and StopLocating ends the round. step_ marks the current
 * round, so that objects which arrive late can be recognised.
 */
#include "Sources/game/LiveOpsEvents/WordRally/LetterLocator.h"

#include <algorithm>

#include "Sources/game/Collectables/Core/CollectableInstantiation.h"
#include "Sources/game/Collectables/Core/CollectablesController.h"
#include "Sources/game/Collectables/Core/FreePlaces.h"
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyCollectable.h"
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyStep.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash::LiveOpsEvents {

void LetterLocator::StartLocating(Ref<WordRallyStep> step, size_t maxLettersCount) {
  StopLocating();
  step_ = std::move(step);
  const CollectableParameters* letter =
      CollectableBank::Current()->GetCollectableParameters(ECollectableKind::Letter);
  if (!letter) return LogError("LetterLocator: Word Rally Collectable parameters not found in bank");
  const auto collectables = The::LevelPrefabConfig()->Get<CollectablesController>();
  if (!collectables) return;
  // No more letters than the word has: a word of two with a maximum of three gets two.
  const size_t count = std::min(maxLettersCount, step_->word.size());
  for (const auto& place : FreePlaces::Spread(*collectables, ECollectableKind::Letter, count))
    Place(place, *letter).Forget();
}

// Takes its arguments by value because it goes on after StartLocating has returned.
Task<> LetterLocator::Place(Ref<Placement> placement, CollectableParameters parameters) {
  // Remembers the word it was started for, as step_ may change during the wait.
  const Ref<WordRallyStep> step = step_;
  const Ref<SceneObject> object = co_await CollectableInstantiation::Instantiate(placement, parameters);
  if (!object) co_return;
  if (step != step_ || step->LetterToUnlock().empty()) {  // too late
    Destroy(object);
    co_return;
  }
  _activeCollectables.push_back(object->Get<WordRallyCollectable>());
  _activeCollectables.back()->SetLetter(step->LetterToUnlock());
}

void LetterLocator::StopLocating() {
  step_ = nullptr;
  _activeCollectables.clear();
}

void LetterLocator::Refresh() {
  if (!step_) return;
  // Collected letters have to leave the list first, or they would be given a new letter below.
  std::erase_if(_activeCollectables, [](const auto& letter) { return !letter || letter->WasCollected(); });
  const std::string letter = step_->LetterToUnlock();
  for (const auto& collectable : _activeCollectables) {
    if (letter.empty()) {
      // Nothing is left to find in this word, so the remaining letters are hidden.
      collectable->sceneObject().SetActive(false);
    } else {
      collectable->SetLetter(letter);
    }
  }
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
