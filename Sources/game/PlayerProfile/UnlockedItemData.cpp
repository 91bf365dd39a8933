/*
 * Tracks the items of one kind through lists of ids: unlocked, received, viewed and new. Receiving
 * an item also unlocks it, and only a received one can be selected. Ids are added through AddOnce
 * or after a filter, which keeps each list free of duplicates.
 */
#include "Sources/game/PlayerProfile/UnlockedItemData.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Values/Saturating.h"

namespace Ortavia::Velodash {

REFLECT(UnlockedItemData::AdWatchedData) {
  FIELD(itemID);
  FIELD(adWatchedCount);
}
REFLECT(UnlockedItemData) {
  FIELD(selectedId);
  FIELD(unlockedIDs);
  FIELD(receivedIDs);
  FIELD(viewedIDs);
  FIELD(newIDs);
  FIELD(adWatchedDatas);
}

static bool Has(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }
static bool AddOnce(std::vector<int>& ids, int id) {
  if (Has(ids, id)) return false;
  ids.push_back(id);
  return true;
}

bool UnlockedItemData::IsUnlocked(int id) const { return Has(unlockedIDs, id) || IsReceived(id); }
bool UnlockedItemData::IsReceived(int id) const { return Has(receivedIDs, id); }
bool UnlockedItemData::IsViewed(int id) const { return Has(viewedIDs, id); }
bool UnlockedItemData::IsNew(int id) const { return Has(newIDs, id); }

std::vector<int> UnlockedItemData::ReceivedButNotViewedIDs() const {
  // Works on a copy, so the filter leaves the real list alone. Unlocked 1, 2, 3 and viewed 1, 3
  // give 2.
  std::vector<int> ids = unlockedIDs;
  std::erase_if(ids, [&](int id) { return IsViewed(id); });
  return ids;
}
int UnlockedItemData::NewAndReceivedButNotViewedCount() const {
  return int(std::ranges::count_if(ReceivedButNotViewedIDs(), [&](int id) { return IsNew(id); }));
}

bool UnlockedItemData::Unlock(int id) { return AddOnce(unlockedIDs, id); }
bool UnlockedItemData::UnlockAndReceive(int id) {
  Unlock(id);
  // The result is about receiving: true for an item that was unlocked before but not yet received.
  return AddOnce(receivedIDs, id);
}
void UnlockedItemData::View(int id) {
  std::erase(newIDs, id);
  // Looking at a locked item removes its new mark but doesn't count as a view, so it still shows
  // up as not viewed once it is unlocked.
  if (Has(unlockedIDs, id)) AddOnce(viewedIDs, id);
}
void UnlockedItemData::ViewAll() {
  newIDs.clear();
  // The loop runs over a returned copy, so viewedIDs may grow meanwhile.
  for (int id : ReceivedButNotViewedIDs()) viewedIDs.push_back(id);
}
void UnlockedItemData::SetNew(int id) { AddOnce(newIDs, id); }

bool UnlockedItemData::TrySelect(int id) {
  if (!IsReceived(id)) return false;
  // The id is stored before the event, so listeners already read the new selection. Selecting the
  // same item again is true, without an event.
  if (std::exchange(selectedId, id) != id) OnSelectionChanged(id);
  return true;
}

int UnlockedItemData::GetAdWatches(int id) const {
  auto found = std::ranges::find(adWatchedDatas, id, &AdWatchedData::itemID);
  return found == adWatchedDatas.end() ? 0 : found->adWatchedCount;
}
void UnlockedItemData::OnAdWatched(int id, int amount) {
  auto found = std::ranges::find(adWatchedDatas, id, &AdWatchedData::itemID);
  if (found == adWatchedDatas.end()) {
    adWatchedDatas.push_back({id, amount});
  } else {
    found->adWatchedCount = SaturatingSum(found->adWatchedCount, amount);
  }
}

void UnlockedItemData::RemoveItem(int id) {
  if (id == 1) {
    engine::LogError("Can't remove item data with ID: 1");
    return;
  }
  // The selection must be a received item, so it falls back to 1, which can't be removed. The id
  // stays in unlockedIDs: the item is taken away but may be got again.
  if (selectedId == id) selectedId = 1;
  std::erase(receivedIDs, id);
  std::erase(viewedIDs, id);
  std::erase_if(adWatchedDatas, [&](const AdWatchedData& watched) { return watched.itemID == id; });
}

}  // namespace Ortavia::Velodash
