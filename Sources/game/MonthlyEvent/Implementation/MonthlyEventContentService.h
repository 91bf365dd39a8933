// The content of the season of the month.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/assets/Asset.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav {
namespace Base {
// Only named inside a Ref parameter below, so a declaration is enough here.
class ILogger;
}
namespace Bundles {
class IBundlesService;
}
}  // namespace RiruzuraVozav

namespace Ortavia::Velodash::MonthlyEvent {

class IMonthlyEventContentService {
 protected:
  // Protected, so that nobody can delete the service through this interface.
  virtual ~IMonthlyEventContentService() = default;
};

class MonthlyEventContentService final : public engine::Object, public IMonthlyEventContentService {
 public:
  // The parameters have no names and nothing is kept of them; they only fix which three things a
  // caller must hand over.
  MonthlyEventContentService(const engine::Ref<RiruzuraVozav::Bundles::IBundlesService>&,
                             const engine::Ref<engine::Asset>&,
                             const engine::Ref<RiruzuraVozav::Base::ILogger>&) {
    NOT_BUILT;
  }
};

}  // namespace Ortavia::Velodash::MonthlyEvent

namespace Ortavia::Velodash {
SERVICE(MonthlyEvent::IMonthlyEventContentService, MonthlyEventContentService);
}  // namespace Ortavia::Velodash
