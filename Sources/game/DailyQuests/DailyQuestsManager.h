// The daily quests as the rest of the game asks for them.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia {
class UnixTimeProvider;
}

namespace Ortavia::Velodash {

class DailyQuestsManager : public engine::Object {
 public:
  explicit DailyQuestsManager(const engine::Ref<UnixTimeProvider>&) {}
  void Dispose() {}
  bool IsDailyQuestsAvailable() const { return NOT_BUILT, false; }
  /// There are new quests to be had.
  bool IsResetQuestsListAvailable() const { return NOT_BUILT, false; }
  bool IsDailyQuestsTimeInSync() const { return NOT_BUILT, false; }
};

SERVICE(DailyQuestsManager, DailyQuestsManager);

}  // namespace Ortavia::Velodash
