/*
 * Decides whether a place on the track takes a kind of thing, whether it is free, and where it
 * sits. When a zone is created it may shift its places by chance, then registers with the
 * controller of its level.
 */
#include "Sources/game/Collectables/Core/Placement.h"

#include <algorithm>

#include "Sources/game/Collectables/Core/CollectablesController.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(Placement) {
  BASE(Component);
  FIELD(_collectablePriorities);
  FIELD(_collectablePrioritiesIgnored);
  FIELD(_positionMin);
  FIELD(_positionMax);
  FIELD(_rotationMin);
  FIELD(_rotationMax);
  FIELD(_normalizedDistanceFromStart);
}
REFLECT(PlacementsZone) {
  BASE(Component);
  FIELD(_placements);
  FIELD(_offsetType);
  FIELD(_randomizeOffset);
}

void Placement::OnCreate() {
  // A refusal list that is already filled stays as it is; without priorities the place refuses
  // nothing by default.
  if (!_collectablePriorities.empty() && _collectablePrioritiesIgnored.empty()) {
    _collectablePrioritiesIgnored = {ECollectableKind::Currency};
  }
}

bool Placement::CouldSpawnCollectable(ECollectableKind kind) const {
  return std::ranges::find(_collectablePrioritiesIgnored, kind) == _collectablePrioritiesIgnored.end();
}

bool Placement::IsEmpty() const { return !isAwaiting_ && !GetInChildren<ICollectable>(true); }

void Placement::SetValues(float normalizedRandom) {
  transform().SetPose(Lerp(_positionMin, _positionMax, normalizedRandom),
                      Lerp(_rotationMin, _rotationMax, normalizedRandom));
}

void PlacementsZone::OnCreate() {
  if (_offsetType == EOffsetType::Random) {
    // Drawn once for the whole zone, so that its places shift together and a row stays a row.
    float offset = _randomizeOffset.Random();
    for (const auto& placement : _placements) placement->SetValues(offset);
  }
  auto level = GetInParents<LevelPrefabConfig>(true);
  if (!level) return;
  auto controller = level->Get<CollectablesController>();
  // The first zone of a level adds the controller, and later zones find that one.
  if (!controller) controller = level->sceneObject().Add<CollectablesController>();
  controller->RegisterPlacementsZone(this);
}

}  // namespace Ortavia::Velodash
