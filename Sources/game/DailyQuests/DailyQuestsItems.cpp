/*
 * Registers a source for items that daily quests give, active while the quests manager exists, the
 * feature is available and its time is in sync, whichever item is asked about.
 */
#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"

namespace Ortavia::Velodash {

static const struct DailyQuestsItems final : ItemSource {
  DailyQuestsItems() : ItemSource(EUnlockSource::DailyQuestReward) {}
  bool IsActive(EUnlockableItemType, int) const override {
    const engine::Ref<DailyQuestsManager>& quests = The::DailyQuestsManager();
    return quests && quests->IsDailyQuestsAvailable() && quests->IsDailyQuestsTimeInSync();
  }
  LocalizedText Label() const override { return LocalizedText("quests", "Quests"); }
  void GoThere(EUnlockableItemType, int, EPopupShowingContexts) const override { NOT_BUILT; }
} items;

}  // namespace Ortavia::Velodash
