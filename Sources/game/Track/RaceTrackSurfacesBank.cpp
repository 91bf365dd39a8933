/*
 * Looks up a road surface by its number, in the bank that the configs provide. The search goes
 * through the list in order, so of two items with the same number the first is found.
 */
#include "Sources/game/Track/RaceTrackSurfacesBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Track/RaceTrackSurfaceConfig.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RaceTrackSurfacesBank) {
  BASE(Asset);
  FIELD(items);
}

Ref<RaceTrackSurfacesBank> The::RaceTrackSurfacesBank() { return BankOf<Velodash::RaceTrackSurfacesBank>(); }

Ref<RaceTrackSurfaceConfig> RaceTrackSurfacesBank::GetItem(int itemID) const {
  // 0 stands for no surface, as in road slices, so it isn't logged as an error.
  if (itemID == 0) return nullptr;
  for (const auto& item : items) {
    if (item->ID() == itemID) return item;
  }
  LogError(Format("Can't find RaceTrackSurfaceConfig with ID: <b>{0}</b>", itemID));
  return nullptr;
}

}  // namespace Ortavia::Velodash
