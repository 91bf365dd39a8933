// Which things of one kind the player has.
#pragma once

#include <vector>

#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/core/Callback.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// Unlocked: it may be got. Received: it is the player's, and may be selected. None of this saves the
/// profile.
class UnlockedItemData {
 public:
  struct AdWatchedData {
    int itemID = 0;
    int adWatchedCount = 0;
    REFLECTED(AdWatchedData);
  };

  explicit UnlockedItemData(int firstId = 1)
      : selectedId(firstId), unlockedIDs{firstId}, receivedIDs{firstId}, viewedIDs{firstId} {}

  engine::Event<int> OnSelectionChanged;

  int SelectedId() const { return selectedId; }
  const std::vector<int>& ReceivedIDs() const { return receivedIDs; }
  int UnlockedCount() const { return int(unlockedIDs.size()); }
  int ReceivedCount() const { return int(receivedIDs.size()); }

  bool IsUnlocked(int id) const;  // received ones too
  bool IsReceived(int id) const;
  bool IsViewed(int id) const;
  bool IsNew(int id) const;
  /// Worth a mark in a list.
  bool IsInteresting(int id) const { return IsNew(id) && IsUnlocked(id) && !IsViewed(id); }
  bool HasAnyNew() const { return !newIDs.empty() || AnyReceivedButNotViewed(); }
  int NewAndReceivedButNotViewedCount() const;
  // Unlocked ones, whether received or not.
  std::vector<int> ReceivedButNotViewedIDs() const;
  bool AnyReceivedButNotViewed() const { return !ReceivedButNotViewedIDs().empty(); }

  // True when it is new.
  bool Unlock(int id);
  bool UnlockAndReceive(int id);
  void View(int id);
  void ViewAll();
  void SetNew(int id);
  /// False for one that isn't the player's.
  bool TrySelect(int id);

  int GetAdWatches(int id) const;
  void OnAdWatched(int id, int amount);

  /// For patches that take something back. The first item always stays.
  void RemoveItem(int id);

 private:
  int selectedId;
  std::vector<int> unlockedIDs, receivedIDs, viewedIDs, newIDs;
  std::vector<AdWatchedData> adWatchedDatas;
  REFLECTED(UnlockedItemData);
};

}  // namespace Ortavia::Velodash
