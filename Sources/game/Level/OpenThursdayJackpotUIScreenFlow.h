// After a race: the spins that were picked up in it.
#pragma once

#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"

namespace Ortavia::Velodash {

namespace LiveOpsEvents {
class LiveOpsEventThursdayJackpot;
}

class OpenThursdayJackpotUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  explicit OpenThursdayJackpotUIScreenFlow(engine::Ref<LiveOpsEvents::LiveOpsEventThursdayJackpot> event)
      : event_(std::move(event)) {}

 protected:
  void Show() override;

 private:
  const engine::Ref<LiveOpsEvents::LiveOpsEventThursdayJackpot> event_;
};

}  // namespace Ortavia::Velodash
