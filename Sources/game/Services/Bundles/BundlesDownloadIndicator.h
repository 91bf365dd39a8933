// Shows what is being downloaded.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Bundles {
// A declaration is enough, since the constructor only takes a reference to a Ref of it.
class IBundlesService;
}

namespace Ortavia::Velodash {

class BundlesDownloadIndicator : public engine::Object {
 public:
  explicit BundlesDownloadIndicator(const engine::Ref<RiruzuraVozav::Bundles::IBundlesService>&) {
    NOT_BUILT;
  }
  // Completes without waiting for anything, so whoever awaits it goes straight on.
  engine::Task<> InitializeAsync() { co_return; }
};

SERVICE(BundlesDownloadIndicator, BundlesDownloadIndicator);

}  // namespace Ortavia::Velodash
