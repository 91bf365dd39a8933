#include "Sources/game/LiveOpsEvents/WordRally/LetterLocator.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Collectables/Core/CollectableInstantiation.h"
#include "Sources/game/Collectables/Core/CollectablesController.h"
#include "Sources/game/Collectables/Core/Placement.h"
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyCollectable.h"
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyStep.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RaceTrackDistancesCalculator.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash::LiveOpsEvents {

/// In the order in which the player passes them.
static std::vector<Ref<Placement>> FreePlaces() {
  const Ref<LevelPrefabConfig> level = The::LevelPrefabConfig();
  const auto controller = level->Get<CollectablesController>();
  if (!controller) return {};
  std::vector<std::pair<float, Ref<Placement>>> ahead;
  for (const auto& zone : controller->PlacementsZones()) {
    for (const auto& placement : zone->GetPlacements()) {
      if (!placement->IsEmpty()) continue;
      const float distance =
          level->RoadSlicesMap()->Project(placement->transform().Position()).distanceFromStart;
      ahead.emplace_back(The::RaceTrackDistancesCalculator()->GetSignedDistanceBetweenObjects(
                             distance, The::PlayerCar()->DistanceFromStart()),
                         placement);
    }
  }
  std::ranges::stable_sort(ahead, {}, &std::pair<float, Ref<Placement>>::first);
  std::vector<Ref<Placement>> places;
  for (const auto& [distance, placement] : ahead) places.push_back(placement);
  return places;
}

std::vector<size_t> LetterLocator::SelectPlacements(size_t placesCount, size_t maxCount) {
  const size_t count = std::min(placesCount, maxCount);
  if (count == 1) return {placesCount / 2};
  std::vector<size_t> selected;
  for (size_t i = 0; i < count; ++i) selected.push_back((placesCount - 1) * i / (count - 1));
  return selected;
}

void LetterLocator::StartLocating(Ref<WordRallyStep> step, size_t maxLettersCount) {
  StopLocating();
  step_ = std::move(step);
  const CollectableParameters* letter =
      CollectableBank::Current()->GetCollectableParameters(ECollectableKind::Letter);
  if (!letter) return LogError("LetterLocator: Word Rally Collectable parameters not found in bank");
  const std::vector<Ref<Placement>> places = FreePlaces();
  for (size_t place : SelectPlacements(places.size(), std::min(maxLettersCount, step_->word.size())))
    Place(places[place], *letter).Forget();
}

Task<> LetterLocator::Place(Ref<Placement> placement, CollectableParameters parameters) {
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
  std::erase_if(_activeCollectables, [](const auto& letter) { return !letter || letter->WasCollected(); });
  const std::string letter = step_->LetterToUnlock();
  for (const auto& collectable : _activeCollectables) {
    if (letter.empty()) {
      collectable->sceneObject().SetActive(false);
    } else {
      collectable->SetLetter(letter);
    }
  }
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
