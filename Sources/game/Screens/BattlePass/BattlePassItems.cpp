/*
 * Describes the season pass as a source of unlockable items: whether it can be used now and what
 * it is called.
 */
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

static const struct BattlePassItems final : ItemSource {
  BattlePassItems() : ItemSource(EUnlockSource::BattlePass) {}
  // The answer is the same for each item, since the arguments are not used. The manager is tested
  // first because it may be null, which counts as inactive.
  bool IsActive(EUnlockableItemType, int) const override {
    const engine::Ref<BattlePassManager>& battlePass = The::BattlePassManager();
    return battlePass && battlePass->IsCurrentSeasonAvailable() && battlePass->IsBattlePassSeasonTimeInSync();
  }
  LocalizedText Label() const override { return LocalizedText("battle_pass", "Season"); }
  void GoThere(EUnlockableItemType, int, EPopupShowingContexts) const override { NOT_BUILT; }
} items;

}  // namespace Ortavia::Velodash
