/*
 * Builds the list of tiles for one kind of item and answers what the tiles ask about it. A rebuild
 * drops the old elements, filters and sorts the data bank, has the derived page create an element
 * for each id that is left, and hands the list to the recycling cells. The elements and the map
 * from id to index are filled and cleared together, so an index in the map is also the cell's. The
 * car page reads its bonus event before the list is filled, as its elements depend on it.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/GaragePageBV.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/LiveOpsEvents/CarBonus/LiveOpsEventCarBonus.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/PlayerProfile/UnlockedItemData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Unlocks = UnlockCommonHelper;
using Element = GarageElementFactoryBV::Element;

REFLECT(GaragePageBV) {
  BASE(GaragePage);
  FIELD(recycableCells);
  FIELD(poolManager);
  FIELD(receivedIconLayout);
  FIELD(lockedIconLayout);
  FIELD(lockedIconColor);
  FIELD(unlockedIconColor);
}
REFLECT(CarGaragePageBV) { BASE(GaragePageBV); }
REFLECT(TireGaragePageBV) { BASE(GaragePageBV); }
REFLECT(SkinGaragePageBV) { BASE(GaragePageBV); }
REFLECT(NeonGaragePageBV) { BASE(GaragePageBV); }

// ---- Which items, in which order ----

bool GaragePageBV::FilterItem(int id) const {
  if (UnlockItemTypeExtensions::GetUnlockSource(ItemType(), id) == EUnlockSource::Unavailable) return false;
  // What the player has received stays listed whatever the season; the checks below are for season
  // items still to be had.
  if (ItemData().IsReceived(id) || !Unlocks::IsSeason(ItemType(), id)) return true;
  const auto& months = The::MonthlyEventService();
  const Ref<MonthlyEvent::MonthlyEvent> season =
      months && months->Enabled() ? months->CurrentEvent() : nullptr;
  // No season, one that still waits for content, or one whose rewards can't unlock the item: each
  // leaves it out.
  return season && season->State() != MonthlyEvent::MonthlyEventState::WaitingForContent &&
         season->IsUnlockableInRewards(ItemType(), id);
}

void GaragePageBV::FillItems() {
  const EUnlockableItemType type = ItemType();
  const UnlockedItemData& owned = ItemData();
  // Whatever is true of an item brings it forward, the first things most of all.
  using Merits = std::array<bool, 8>;
  std::vector<std::pair<Merits, int>> listed;
  for (const Ref<IDataBankItem>& item : UnlockItemTypeExtensions::GetDataBank(type)->Items()) {
    const int id = item->ID();
    if (!FilterItem(id)) continue;
    // Arrays compare from the first entry on, and true is greater than false. An unlocked item
    // with nothing else true comes before a locked one with all the other seven true. Moving an
    // entry changes the order of the shop.
    const Merits merits{owned.IsUnlocked(id),
                        Unlocks::IsSeason(type, id),
                        owned.IsReceived(id),
                        id < 2,
                        !Unlocks::IsSpecialBuyMethodForItem(type, id),
                        Unlocks::IsItemInActiveEvent(type, id),
                        type == EUnlockableItemType::Car && !Unlocks::IsPremium(type, id),
                        owned.IsNew(id)};
    listed.emplace_back(merits, id);
  }
  // Greater puts the highest merits first. Items with equal merits keep the order of the data
  // bank, since the sort is stable.
  std::ranges::stable_sort(listed, std::greater(), &std::pair<Merits, int>::first);
  for (const auto& [merits, id] : listed) AddItem(CreateElement(id), id);
}

void GaragePageBV::AddItem(const Element& element, int id) {
  // The index is taken before the push: with two items listed, the next gets 2, which is its place
  // in _items.
  _idToIndex[id] = int(_items.size());
  _items.push_back(element);
  _listens.To<&GaragePageBV::OnCellClicked>(element->OnClicked, this);
  _listens.To<&GaragePageBV::TellPurchase>(element->OnPurchased, this);
}
void GaragePageBV::ClearItems() {
  // The subscriptions are to events of the elements, so they go before the elements do.
  _listens.Clear();
  _items.clear();
  _idToIndex.clear();
}
void GaragePageBV::RebuildAll() {
  // Without clearing first, the new items would be added behind the old ones.
  ClearItems();
  FillItems();
  ResetItems();
  IsDirty = false;
}
// Hands over the present elements again without making new ones.
void GaragePageBV::ResetItems() { recycableCells->SetElements({_items.begin(), _items.end()}); }

Ref<engine::RectTransform> GaragePageBV::FindCell(int id) {
  // An id that isn't listed, for instance one that FilterItem left out, gives null.
  const int* index = _idToIndex.TryGet(id);
  return index ? recycableCells->GetCell(*index) : nullptr;
}
void GaragePageBV::SelectInProfile(int id) { Unlocks::SelectItem(ItemType(), id); }

// ---- What tiles ask ----

bool GaragePageBV::GetIsLocked(int id) const {
  // A car that is unlocked but not yet received still counts as locked, while a tire, paint or
  // neon is free as soon as it is unlocked.
  return ItemType() == EUnlockableItemType::Car ? !ItemData().IsReceived(id) : !ItemData().IsUnlocked(id);
}
bool GaragePageBV::GetIsNew(int id) const {
  return ItemData().IsNew(id) || (ItemData().IsUnlocked(id) && !ItemData().IsViewed(id));
}
bool GaragePageBV::HasAnyNewItems() const {
  // A page that hasn't been built has no items to go through, so the profile data answers for it.
  // Once built, only listed items count.
  if (_items.empty()) return ItemData().HasAnyNew();
  return std::ranges::any_of(_items, [this](const Element& item) { return GetIsNew(item->ItemId()); });
}

// ---- The kinds ----

void CarGaragePageBV::Init() {
  GaragePageBV::Init();
  constexpr int cellsAhead = 35;
  recycableCells->SyncCells(cellsAhead);
}
void CarGaragePageBV::FillItems() {
  using LiveOpsEvents::LiveOpsEventCarBonus;
  const auto bonus = ActiveLiveOpsEvent<LiveOpsEventCarBonus>(LiveOpsEventCarBonus::id);
  const bool runs = bonus && bonus->IsEventTriggered();
  const Ref<Car> car = runs ? bonus->GetSelectedCar() : nullptr;
  // Both values are set on every fill, so a bonus that has ended doesn't linger. They must be set
  // before the base fills the list, which calls CreateElement.
  bonusCarId_ = car ? car->ID() : 0;
  bonusMultiplier_ = runs ? bonus->GetEventCashMultiplier() : 1;
  GaragePageBV::FillItems();
}
Element CarGaragePageBV::CreateElement(int id) {
  // Every car is given the multiplier, but the flag before it is true just for the event's car.
  return GarageElementCarFactoryBV(*poolManager, this, *this)
      .Create(The::CarBank()->GetItemT(id), id == bonusCarId_, bonusMultiplier_);
}
Element TireGaragePageBV::CreateElement(int id) {
  return GarageElementTireFactoryBV(*poolManager, this, *this).Create(The::CarTiresBank()->GetItemT(id));
}
Element SkinGaragePageBV::CreateElement(int id) {
  return GarageElementSkinFactoryBV(*poolManager, this, *this).Create(The::CarSkinsBank()->GetItemT(id));
}
Element NeonGaragePageBV::CreateElement(int id) {
  return GarageElementNeonFactoryBV(*poolManager, this, *this).Create(The::CarNeonsBank()->GetItemT(id));
}

}  // namespace Ortavia::Velodash
