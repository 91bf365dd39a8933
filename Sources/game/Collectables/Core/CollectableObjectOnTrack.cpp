/*
 * Puts a collectable in the position and rotation of its placement, and lets the simple kind take
 * its category from the parameters.
 */
#include "Sources/game/Collectables/Core/CollectableObjectOnTrack.h"

#include "Sources/game/Collectables/Core/Placement.h"
#include "engine/scene/Transform.h"

namespace Ortavia::Velodash {

REFLECT(CollectableOnTrackBase) { BASE(Component); }
REFLECT(CollectableObjectOnTrack) { BASE(CollectableOnTrackBase); }

void CollectableOnTrackBase::Init(const engine::Ref<Placement>& placement, const CollectableParameters&) {
  transform().SetPose(placement->transform().Position(), placement->transform().Rotation());
}

void CollectableObjectOnTrack::Init(const engine::Ref<Placement>& placement,
                                    const CollectableParameters& parameters) {
  // The override replaces the base's Init, so without this call the object wouldn't take the
  // placement's pose.
  CollectableOnTrackBase::Init(placement, parameters);
  category_ = parameters._category;
}

}  // namespace Ortavia::Velodash
