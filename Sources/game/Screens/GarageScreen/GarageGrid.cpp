/*
 * Fills garage pages with cells drawn from a pool. A page rebuild returns the old cells, spawns
 * new ones and then refreshes their selection and marks. A click travels from the cell through the
 * grid's Clicked event to the page, carrying the item's id. Init of the page has to come first, as
 * it creates the pool and connects the clicks.
 */
#include "Sources/game/Screens/GarageScreen/GarageGrid.h"

#include "Sources/game/PlayerProfile/UnlockedItemData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "engine/core/Format.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(GarageItem) {
  BASE(SelectableButton);
  FIELD(newIndicator);
  FIELD(lockIndicator);
  FIELD(appliedIndicator);
  FIELD(iconImg);
  FIELD(nativeSizeIcon);
}
REFLECT(GarageGrid) {
  BASE(Component);
  FIELD(itemPrefab);
  FIELD(spawnPivot);
}
REFLECT(GridGaragePage) {
  BASE(GaragePage);
  FIELD(gridList);
}

// ---- A cell ----

void GarageItem::InitByPool() {
  // Kept because Init renames the object at each use, and the names would otherwise pile up.
  _originName = sceneObject().Name();
  Disable();
}
void GarageItem::Init(EUnlockableItemType type, int id) {
  itemType_ = type, itemId_ = id;
  // Marks the cell as taken for the pool until Disable gives it back.
  canBeUsed_ = false;
  sceneObject().SetActive(true);
  sceneObject().SetName(Format("{0}  {1} {2}", _originName, NameOf(type), id));
}
void GarageItem::Disable() {
  sceneObject().SetActive(false);
  SetMarks(false, false, false);
  canBeUsed_ = true;
}

void GarageItem::SetMarks(bool isLocked, bool isApplied, bool isNew) {
  lockIndicator->SetActive(isLocked);
  appliedIndicator->SetActive(isApplied);
  newIndicator->SetActive(isNew);
}
void GarageItem::SetIcon(const AssetRef<Sprite>& icon, Color color) {
  iconImg->sprite = Assets::Get<Sprite>(icon.Address());
  iconImg->color = color;
  // Only after the sprite is set, since the size is taken from it.
  if (nativeSizeIcon) iconImg->SetNativeSize();
}

// ---- The list ----

void GarageGrid::Init() {
  garageUIItemsPool = New<ObjectPoolMono<GarageItem>>(&itemPrefab->sceneObject(), &transform(), 10);
}

Ref<GarageItem> GarageGrid::SpawnItemWithId(EUnlockableItemType type, int id, Transform& container) {
  Ref<GarageItem> cell = garageUIItemsPool->GetObjectFromPool();
  cell->transform().SetParent(&container, false);
  // A cell used before may still sit at its old place among the children. Moving it to the end
  // keeps the list in the order of spawning.
  cell->transform().SetAsLastSibling();
  cell->Init(type, id);
  // The id is captured by the handler, so DisableAllItems has to drop these before a cell is used
  // again, or it would also report its former item.
  if (id >= 0) clicks_.To(cell->Clicked, {this, [this, id] { Clicked(id); }});
  spawnedItems_.push_back(cell);
  return cell;
}

void GarageGrid::DisableAllItems() {
  clicks_.Clear();
  for (const Ref<GarageItem>& cell : std::exchange(spawnedItems_, {})) cell->Disable();
}

void GarageGrid::SelectItem(int id) {
  // An id that isn't listed leaves every cell unselected.
  for (const Ref<GarageItem>& cell : spawnedItems_) cell->SetIsSelected(cell->ItemID() == id);
}
Ref<GarageItem> GarageGrid::Find(int id) const {
  auto found = std::ranges::find(spawnedItems_, id, [](const auto& cell) { return cell->ItemID(); });
  return found == spawnedItems_.end() ? nullptr : *found;
}

// ---- The page ----

void GridGaragePage::Init() {
  gridList->Init();
  gridList->Clicked.Subscribe<&GridGaragePage::OnCellClicked>(this);
}
void GridGaragePage::RebuildAll() {
  // The old cells go back first so that the spawning can reuse them. The statuses come last, as
  // they are written to the cells just spawned.
  gridList->DisableAllItems();
  SpawnAllItems();
  RefreshStatusAll();
}
void GridGaragePage::RefreshStatusAll() {
  gridList->SelectItem(SelectedId());
  for (const Ref<GarageItem>& cell : gridList->SpawnedItems()) RefreshStatus(*cell);
}
Ref<RectTransform> GridGaragePage::FindCell(int id) {
  const Ref<GarageItem> cell = gridList->Find(id);
  return cell ? &static_cast<RectTransform&>(cell->transform()) : nullptr;
}
void GridGaragePage::SpawnWithIcons(const std::vector<int>& ids) {
  for (int id : ids) {
    Color color;
    // Fills in the colour as well, so it has to run before SetIcon is given both.
    const auto icon = UnlockItemTypeExtensions::GetItemIcon(ItemType(), id, color);
    gridList->SpawnItemWithId(ItemType(), id)->SetIcon(icon, color);
  }
}

}  // namespace Ortavia::Velodash
