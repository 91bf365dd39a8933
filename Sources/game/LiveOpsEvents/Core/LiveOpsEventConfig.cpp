#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventConfig.h"

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"
#include "Sources/game/Services/IPlayerProfileLiveOps.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(LiveOpsEventConfig) {
  BASE(Asset);
  FIELD(_widgetReference);
}

engine::Ref<LiveOpsEvent> LiveOpsEventConfig::CreateEvent() const { return engine::New<LiveOpsEvent>(); }

void LiveOpsEventConfig::SetPlayerProfile(engine::Ref<IPlayerProfileLiveOps> playerProfile) {
  _playerProfile = std::move(playerProfile);
  _stateProviderLocal = CreateStateProvider();
}

const ILiveOpsEventsLenghtProvider& LiveOpsEventConfig::StateProviderLocal() const {
  if (!_stateProviderLocal) _stateProviderLocal = CreateStateProvider();
  return *_stateProviderLocal;
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
