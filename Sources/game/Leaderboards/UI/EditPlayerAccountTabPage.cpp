/*
 * Fills a page with one view for each avatar or frame in the bank and keeps track of the one
 * chosen. A view reports a click with its item's id; the page clears the item's notification, then
 * either passes a locked item on or selects an unlocked one and tells its listeners. The choice
 * stays on the page: the profile is read for the first selection, but the new choice isn't written
 * to it here.
 */
#include "Sources/game/Leaderboards/UI/EditPlayerAccountTabPage.h"

#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(AvatarShopItemUI) {
  BASE(Component);
  FIELD(productBackgroundImage);
  FIELD(productForegroundImage);
  FIELD(selectionFrame);
  FIELD(notificationIcon);
  FIELD(lockIcon);
  METHOD(HandleOnClick);
}
REFLECT(EditPlayerAccountTabPage) {
  BASE(Component);
  FIELD(itemType);
  FIELD(itemTemplate);
  FIELD(itemsRoot);
}

using Page = EditPlayerAccountTabPage;

static void Put(Image& image, const AssetRef<Sprite>& sprite) {
  // Without a sprite the image is emptied and switched off, so nothing of an earlier product
  // stays.
  image.sprite = sprite ? Assets::Get<Sprite>(sprite.Address()) : nullptr;
  image.SetEnabled(bool(image.sprite));
}

// The type decides the cast, so the item must be of that kind: whatever isn't ProfileAvatar is
// read as a frame.
void AvatarShopItemUI::AssignProduct(EUnlockableItemType type, const ProfileItem& item) {
  id_ = item.id;
  if (type == EUnlockableItemType::ProfileAvatar) {
    Put(*productBackgroundImage, static_cast<const ProfileAvatarParameters&>(item).sprite);
    Put(*productForegroundImage, {});
  } else {
    const auto& frame = static_cast<const ProfileFrameParameters&>(item);
    Put(*productBackgroundImage, frame.background);
    Put(*productForegroundImage, frame.foreground);
  }
  const UnlockedItemData& owned = The::PlayerProfile()->GetUnlockedItemData(type);
  lockIcon->SetActive(!owned.IsUnlocked(id_));
  notificationIcon->SetActive(owned.IsInteresting(id_));
}

// Meant to run once, as views from an earlier call aren't removed. The ids must differ within a
// bank, since SpawnedItems holds one view for each.
void Page::Initialize() {
  auto add = [this](const ProfileItem& item) {
    const auto view = Instantiate(itemTemplate, &*itemsRoot);
    view->AssignProduct(itemType, item);
    view->OnClick.Subscribe<&Page::OnItemClicked>(this);
    SpawnedItems[item.id] = view;
  };
  const auto bank = The::PlayerAccountBank();
  if (itemType == EUnlockableItemType::ProfileAvatar) {
    for (const auto& avatar : bank->avatars->ItemsT()) add(*avatar);
  } else {
    for (const auto& frame : bank->frames->ItemsT()) add(*frame);
  }
  // Comes after the views exist, because the selection frames are set by going through them.
  // OnSelected isn't raised for it.
  SetSelectedId(SavedId());
}

int Page::SavedId() const { return The::PlayerProfile()->GetUnlockedItemData(itemType).SelectedId(); }

void Page::SetSelectedId(int id) {
  selectedId_ = id;
  for (const auto& [itemId, view] : SpawnedItems) view->selectionFrame->SetActive(itemId == id);
}

void Page::OnItemClicked(int id) {
  const UnlockedItemData& owned = The::PlayerProfile()->GetUnlockedItemData(itemType);
  // Looking at an item is enough to clear its mark, even when it is locked, and that is saved at
  // once.
  if (owned.IsInteresting(id)) {
    UnlockCommonHelper::ViewItem(itemType, id);
    The::PlayerProfile()->Save();
    SpawnedItems[id]->notificationIcon->SetActive(false);
  }
  if (!owned.IsUnlocked(id)) return OnLockedItemClicked(id);
  // Selected before the event, so that a listener who asks SelectedId() gets the new id.
  SetSelectedId(id);
  OnSelected(id);
}

}  // namespace Ortavia::Velodash
