/*
 * Keeps the player's own unlock priorities, in one list for each kind of item. ValidateOnLoad
 * first gives every kind its entry; after that, an override goes to the entry of its kind, which
 * replaces the item's old value or appends a new one.
 */
#include "Sources/game/PlayerProfile/UnlockPriorities.h"

#include "engine/core/Log.h"

namespace Ortavia::Velodash {

REFLECT(ProgressUnlockGameData) { FIELD(currentProgress); }
REFLECT(ChestUnlockGameData) {
  FIELD(OpenedBefore);
  FIELD(SinceLastOpenCounter);
}
REFLECT(UnlockableItemUnlockPriorityOverrideData) {
  FIELD(m_ItemID);
  FIELD(unlockPriorityOverride);
}
REFLECT(UnlockableItemsTypeUnlockPriorityOverridesData) {
  FIELD(m_UnlockableItemType);
  FIELD(itemUnlockPriorityOverrides);
}
REFLECT(UnlockableItemsUnlockPriorityOverridesData) { FIELD(unlockPriorityOverridesData); }

using Overrides = UnlockableItemsTypeUnlockPriorityOverridesData;

// Keeps one entry for each item: after 2 and then 5 for item 7, only the 5 is left.
void Overrides::AddItemUnlockPriorityOverride(int itemID, int priority) {
  auto found = std::ranges::find(itemUnlockPriorityOverrides, itemID,
                                 &UnlockableItemUnlockPriorityOverrideData::m_ItemID);
  if (found == itemUnlockPriorityOverrides.end()) {
    itemUnlockPriorityOverrides.push_back({itemID, priority});
  } else {
    found->unlockPriorityOverride = priority;
  }
}
std::optional<int> Overrides::TryGetUnlockPriorityOverride(int itemID) const {
  auto found = std::ranges::find(itemUnlockPriorityOverrides, itemID,
                                 &UnlockableItemUnlockPriorityOverrideData::m_ItemID);
  // An empty result means no override, which the caller can tell from an override of 0.
  if (found == itemUnlockPriorityOverrides.end()) return {};
  return found->unlockPriorityOverride;
}

void UnlockableItemsUnlockPriorityOverridesData::ValidateOnLoad() {
  const std::vector<engine::Enumerator>& types = engine::TypeOf<EUnlockableItemType>().enumerators;
  // Only the counts are compared, so a list of the right length is taken as it is.
  if (unlockPriorityOverridesData.size() == types.size()) return;
  bool isNew = unlockPriorityOverridesData.empty();
  std::vector<Overrides> all;
  // Rebuilds the list in the order of the enumerators. With three kinds stored and four known,
  // three are moved over and the fourth gets an empty list. A stored kind without an enumerator is
  // left behind.
  for (const engine::Enumerator& type : types) {
    if (Overrides* old = GetUnlockableItemsTypeUnlockPriorityOverridesData(EUnlockableItemType(type.value))) {
      all.push_back(std::move(*old));
      continue;
    }
    all.push_back({EUnlockableItemType(type.value), {}});
    // A list that was empty from the start is simply being filled, so nothing is logged for it.
    if (!isNew) {
      engine::LogInfo("<size=16>Added new unlock priority override data [" + std::string(type.name) +
                      "]</size>");
    }
  }
  unlockPriorityOverridesData = std::move(all);
}
// Empties the lists but leaves the kinds, because adding an override needs the entry of its kind.
void UnlockableItemsUnlockPriorityOverridesData::Clear() {
  for (Overrides& overrides : unlockPriorityOverridesData) overrides.itemUnlockPriorityOverrides.clear();
}
Overrides* UnlockableItemsUnlockPriorityOverridesData::GetUnlockableItemsTypeUnlockPriorityOverridesData(
    EUnlockableItemType type) {
  auto found = std::ranges::find(unlockPriorityOverridesData, type, &Overrides::m_UnlockableItemType);
  return found == unlockPriorityOverridesData.end() ? nullptr : &*found;
}
void UnlockableItemsUnlockPriorityOverridesData::AddItemUnlockPriorityOverride(EUnlockableItemType type,
                                                                               int itemID, int priority) {
  // Without an entry for the kind the override is dropped silently, so ValidateOnLoad has to run
  // before.
  if (Overrides* overrides = GetUnlockableItemsTypeUnlockPriorityOverridesData(type)) {
    overrides->AddItemUnlockPriorityOverride(itemID, priority);
  }
}

}  // namespace Ortavia::Velodash
