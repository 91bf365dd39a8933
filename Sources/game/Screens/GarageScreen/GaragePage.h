// A tab of the garage.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "engine/ui/ScrollView.h"

namespace Ortavia::Velodash {

class UnlockedItemData;

/// Lists the items of one kind. One of them is highlighted: the preview shows it, whether the player has it
/// or not.
class GaragePage : public engine::Component {
 public:
  engine::Event<EUnlockableItemType, int> Selected;  // the item that is highlighted now
  engine::Ref<engine::ScrollView> scroll;
  engine::Ref<engine::SceneObject> fade;  // seen while the list is longer than its view
  Sound::SoundItemID clickSound;

  virtual EUnlockableItemType ItemType() const = 0;
  UnlockedItemData& ItemData() const;
  int SelectedId() const { return selectedId_; }

  virtual void Init() {}  // once
  virtual void RebuildAll() = 0;

  /// Nothing for the one that is highlighted already.
  void SelectItem(int id);
  /// The player drives it from now on, if it is his.
  void SelectItemForced(int id);
  /// What the player drives.
  void SelectDefault();

  /// Glides there, in seconds.
  void ScrollToItem(int id, float duration, const engine::Action<>& onFinish = {});
  void ScrollToItemInstant(int id);
  /// The highlight jumps from one to another and stops at the last.
  void UnlockRoulette(std::vector<int> itemIds, int finalItemId, const engine::Action<>& onFinish = {});

 protected:
  void OnEnable() override { RefreshFade(); }

  /// Highlights it for the eye only.
  virtual void FakeSelection(int id) = 0;
  /// Of all cells, after something was selected.
  virtual void RefreshStatusAll() = 0;
  /// Where the item stands in the list; unset when it isn't there.
  virtual engine::Ref<engine::RectTransform> FindCell(int id) = 0;
  virtual void SelectInProfile(int id);
  /// The player drives with it.
  bool IsApplied(int id) const;
  /// For who handles taps on cells.
  void OnCellClicked(int id);

 private:
  engine::Routine RefreshFade();
  engine::Routine Roll(std::vector<int> itemIds, int finalItemId, engine::Action<> onFinish);
  int selectedId_ = 1;
  engine::Routine scrollRoutine_, roulette_;
  REFLECTED(GaragePage);
};

}  // namespace Ortavia::Velodash
