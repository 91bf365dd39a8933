// Runs the events of days and weeks.
#pragma once

#include "Sources/game/Collectables/Core/ICollectableAvailabilityProvider.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"
#include "Sources/game/Services/Service.h"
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
  /// Unset when there is none with this id.
  engine::Ref<LiveOpsEvent> GetEventById(std::string_view) const { return NOT_BUILT, nullptr; }
  /// What may lie on tracks. Until there are events: money.
  engine::Ref<ICollectableAvailabilityProvider> GetStateProvider() const {
    return engine::New<CollectableAvailabilityProviderCurrency>();
  }
};

}  // namespace Ortavia::Velodash::LiveOpsEvents

namespace Ortavia::Velodash {
SERVICE(LiveOpsEvents::LiveOpsEventsService, LiveOpsEventsService);
}  // namespace Ortavia::Velodash
