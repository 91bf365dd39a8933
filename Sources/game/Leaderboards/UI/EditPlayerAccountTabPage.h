// The avatars or the frames that the player may choose from.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/core/Map.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

class ProfileItem;

class AvatarShopItemUI : public engine::Component {
 public:
  engine::Event<int> OnClick;
  engine::Ref<engine::Image> productBackgroundImage, productForegroundImage;
  engine::Ref<engine::SceneObject> selectionFrame, notificationIcon, lockIcon;

  void AssignProduct(EUnlockableItemType type, const ProfileItem& item);
  // Reports the id from AssignProduct, which therefore has to come first; until then it would be
  // 0.
  void HandleOnClick() { OnClick(id_); }

 private:
  int id_ = 0;
  REFLECTED(AvatarShopItemUI);
};

class EditPlayerAccountTabPage : public engine::Component {
 public:
  // A click raises one of the two: OnSelected for an unlocked item, OnLockedItemClicked for a
  // locked one, which leaves the selection as it was.
  engine::Event<int> OnSelected, OnLockedItemClicked;
  EUnlockableItemType itemType{};  // ProfileAvatar or ProfileFrame
  engine::Ref<AvatarShopItemUI> itemTemplate;
  engine::Ref<engine::Transform> itemsRoot;

  void Initialize();
  int SelectedId() const { return selectedId_; }
  // Moves the selection frame without raising OnSelected. An id that has no view leaves all frames
  // hidden.
  void SetSelectedId(int id);
  /// What the profile has.
  int SavedId() const;

 private:
  void OnItemClicked(int id);
  engine::Map<int, engine::Ref<AvatarShopItemUI>> SpawnedItems;
  // The choice on this page; it may differ from SavedId() after a click.
  int selectedId_ = 0;
  REFLECTED(EditPlayerAccountTabPage);
};

}  // namespace Ortavia::Velodash
