// The daily discounts as the rest of the game asks for them.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia {
class UnixTimeProvider;
}

namespace Ortavia::Velodash {

class DailyDiscountsManager : public engine::Object {
 public:
  explicit DailyDiscountsManager(const engine::Ref<UnixTimeProvider>&) {}
  void Dispose() {}
  bool IsDailyDiscountsAvailable() const { return NOT_BUILT, false; }
  bool IsTimeSyncedWithServer() const { return NOT_BUILT, false; }
};

SERVICE(DailyDiscountsManager, DailyDiscountsManager);

}  // namespace Ortavia::Velodash
