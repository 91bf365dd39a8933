// Keeps the catalogues of downloaded content new.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav {
namespace Base {
class ILogger;
}
namespace Bundles {
class IBundlesService;
}
}  // namespace RiruzuraVozav

namespace Ortavia::Velodash {

class CatalogUpdateTriggerService : public engine::Object {
 public:
  explicit CatalogUpdateTriggerService(const engine::Ref<RiruzuraVozav::Base::ILogger>&) { NOT_BUILT; }
  bool CheckShouldForceCatalogUpdate(int) { return false; }
  /// Ends also when nothing could be updated. The times are seconds.
  engine::Task<> TryUpdateCatalogsAsync(engine::Ref<RiruzuraVozav::Bundles::IBundlesService>, bool, float,
                                        float, int) {
    co_return;
  }
};

}  // namespace Ortavia::Velodash
