/*
 * Chooses and keeps the window of time that a config's state queries go to: a forced one, or the
 * one the derived class makes.
 */
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventConfig.h"

#include "Sources/game/LiveOpsEvents/Core/DailyWindowActivationStateProvider.h"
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
  // Made at once and not at the first question, so that faulty data throws here and a provider
  // with the former profile goes.
  MakeStateProvider();
}

void LiveOpsEventConfig::MakeStateProvider() const {
  using Always = DailyWindowActivationStateProvider;
  // A forced switch comes first and sets only `enabled`; the window's other fields keep their
  // defaults.
  _stateProviderLocal = _enabled ? engine::New<Always>(_playerProfile, Always::Window{.enabled = *_enabled})
                                 : CreateStateProvider();
}

const ILiveOpsEventsLenghtProvider& LiveOpsEventConfig::StateProviderLocal() const {
  if (!_stateProviderLocal) MakeStateProvider();
  return *_stateProviderLocal;
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
