/*
 * Finds the modifiers that hold at a place on the track and does the work of those that act there.
 * Modifiers carry a range in shares of the track and a type, and the utility filters by both. A
 * shadow gives its colour for such a share, while a respawn trigger runs its list of actions once.
 */
#include "Sources/game/Track/RaceTrackAreaModifiers.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RaceTrackAreaModifierBase) {
  BASE(Component);
  FIELD(areaNormalizedRange);
}
REFLECT(RaceTrackBlockRespawnAreaModifier) { BASE(RaceTrackAreaModifierBase); }
REFLECT(RaceTrackRespawnAreaLateralOffsetModifier::LateralOffsetParameters) { FIELD(lateralOffset); }
REFLECT(RaceTrackRespawnAreaLateralOffsetModifier) {
  BASE(RaceTrackAreaModifierBase);
  FIELD(m_Parameters);
}
REFLECT(RespawnTriggerActionBase) { BASE(Component); }
REFLECT(ObjectsToggleRespawnTriggerAction) {
  BASE(RespawnTriggerActionBase);
  FIELD(objectsToToggle);
}
REFLECT(RaceTrackRespawnTriggerAreaModifier) {
  BASE(RaceTrackAreaModifierBase);
  FIELD(actionComponents);
}
REFLECT(ShadowAreaParameters) {
  FIELD(starColor);
  FIELD(endColor);
  FIELD(shadowFaloffCurve);
}
REFLECT(ShadowArea) {
  BASE(RaceTrackAreaModifierBase);
  FIELD(m_Parameters);
}
REFLECT(RaceTrackAreaSurfaceTypeModifier) {
  BASE(RaceTrackAreaModifierBase);
  FIELD(SurfaceType);
}
REFLECT(RaceTrackIgnoreObstacleBoundsGenerationAreaModifier) { BASE(RaceTrackAreaModifierBase); }
REFLECT(RoadSurfaceRaycastIgnoreAreaModifier) { BASE(RaceTrackAreaModifierBase); }

// Switches objects on and never off, whatever the name says. Unset entries are passed over.
void ObjectsToggleRespawnTriggerAction::PerformAction() {
  for (const Ref<SceneObject>& object : objectsToToggle) {
    if (object) object->SetActive(true);
  }
}

void RaceTrackRespawnTriggerAreaModifier::Activate() {
  if (isActivated) return;
  for (const auto& action : actionComponents) action->PerformAction();
  // Nothing here sets it back, so later calls end at the check above.
  isActivated = true;
}

Color ShadowArea::SampleShadowColor(float percent) const {
  // In an area from 0.2 to 0.4, a share of 0.25 gives t = 0.25. The curve's value at t, not t
  // itself, blends the colours.
  float t = InverseLerp(AreaStartPercent(), AreaEndPercent(), percent);
  return Lerp(m_Parameters.starColor, m_Parameters.endColor, m_Parameters.shadowFaloffCurve.At(t));
}

std::vector<Ref<RaceTrackAreaModifierBase>> RaceTrackAreaModifiersApplyingUtility::GetRaceTrackAreaModifiers(
    const std::vector<Ref<RaceTrackAreaModifierBase>>& all, float percent, ERaceTrackAreaModifierType type) {
  std::vector<Ref<RaceTrackAreaModifierBase>> found;
  for (const auto& modifier : all) {
    if (modifier->Type() == type && modifier->IsInTheArea(percent)) found.push_back(modifier);
  }
  // Stable, so modifiers of equal priority keep the order of the list. A respawn block with 100
  // comes before a lateral offset with 0, both being of type Respawn. Stacking types aren't looked
  // at here.
  std::stable_sort(found.begin(), found.end(),
                   [](const auto& a, const auto& b) { return a->Priority() > b->Priority(); });
  return found;
}

}  // namespace Ortavia::Velodash
