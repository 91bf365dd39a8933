// The battle pass as the rest of the game asks for it.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia {
class UnixTimeProvider;
}

namespace Ortavia::Velodash {

class BattlePassManager : public engine::Object {
 public:
  explicit BattlePassManager(const engine::Ref<UnixTimeProvider>&) {}
  void Dispose() {}
  static bool IsBattlePassEnabled() { return NOT_BUILT, false; }
  int CurrentSeasonIndex() const { return NOT_BUILT, -1; }  // -1 before the first
  bool IsCurrentSeasonAvailable() const { return NOT_BUILT, false; }
  bool IsBattlePassAvailableNoSync() const { return NOT_BUILT, false; }
  bool IsBattlePassInProgressNoSync() const { return NOT_BUILT, false; }
  bool IsBattlePassSeasonTimeInSync() const { return NOT_BUILT, false; }
  bool IsBattlePassUIAvailable() const { return NOT_BUILT, false; }
  /// Its season is over.
  bool IsBattlePassCarNoLongerAvailable(int) const { return NOT_BUILT, false; }
  bool SeasonIsBeenStarted(int) const { return NOT_BUILT, false; }
  /// A race gives experience now.
  bool NeedGiveExperience() const { return NOT_BUILT, false; }
  /// What was given last has reached a stage.
  bool IsStageJustUnlocked() const { return NOT_BUILT, false; }
};

SERVICE(BattlePassManager, BattlePassManager);

}  // namespace Ortavia::Velodash
