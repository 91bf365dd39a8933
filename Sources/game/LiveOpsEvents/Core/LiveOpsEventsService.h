// Runs the events of days and weeks.
#pragma once

#include "Sources/game/Collectables/Core/ICollectableAvailabilityProvider.h"
#include "engine/assets/Asset.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {
class IAppLifecycleProvider;
class ILogger;
}  // namespace RiruzuraVozav::Base
namespace Ortavia {
class ITimeProvider;
}
namespace Ortavia::Velodash {
class IEventManagerLiveOps;
class IPlayerProfileLiveOps;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventsService : public engine::Object {
 public:
  LiveOpsEventsService(const engine::Ref<IEventManagerLiveOps>&,
                       const engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider>&,
                       const engine::Ref<engine::Asset>&, const engine::Ref<IPlayerProfileLiveOps>&,
                       const engine::Ref<RiruzuraVozav::Base::ILogger>&, const engine::Ref<ITimeProvider>&) {
    NOT_BUILT;
  }

  bool IsEnabled() const { return true; }
  /// By the ID of its config.
  bool IsEventActive(std::string_view) const { return NOT_BUILT, false; }
  /// What may lie on tracks. Until there are events: money.
  engine::Ref<ICollectableAvailabilityProvider> GetStateProvider() const {
    return engine::New<CollectableAvailabilityProviderCurrency>();
  }
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
