// Which live events there are.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventConfig.h"

namespace Ortavia::Velodash::LiveOpsEvents {

struct LiveOpsEventsBankData {
  bool enabled = false;
  REFLECTED(LiveOpsEventsBankData);
};

class LiveOpsEventsBankVelodash final : public ConfigWithData<LiveOpsEventsBankData> {
 public:
  using Configs = std::vector<engine::Ref<LiveOpsEventConfig>>;
  /// None while the bank is switched off. One that can't be loaded is logged and left out.
  Configs GetAllConfigs() const;

 private:
  std::vector<engine::AssetRef<LiveOpsEventConfig>> _configs;  // by name, so that none spoils the others
  REFLECTED(LiveOpsEventsBankVelodash);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
