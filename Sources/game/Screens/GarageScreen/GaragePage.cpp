/*
 * Keeps the highlighted id of one garage page and carries every real selection to the profile, the
 * cells and the listeners of Selected. Taps, the default selection and the end of the roulette all
 * meet in SelectItemForced. Gliding and the roulette each run as a routine, which a new call stops
 * before starting its own.
 */
#include "Sources/game/Screens/GarageScreen/GaragePage.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/UI/Utils/ScrollUtilities.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(GaragePage) {
  BASE(Component);
  FIELD(scroll);
  FIELD(fade);
  FIELD(clickSound);
}

UnlockedItemData& GaragePage::ItemData() const {
  return UnlockItemTypeExtensions::GetPlayerProfileUnlockedItemsData(ItemType());
}

bool GaragePage::IsApplied(int id) const {
  return ItemData().IsReceived(id) && ItemData().SelectedId() == id;
}

void GaragePage::SelectItem(int id) {
  if (id != selectedId_) SelectItemForced(id);
}
void GaragePage::SelectDefault() { SelectItemForced(ItemData().SelectedId()); }
void GaragePage::SelectItemForced(int id) {
  // The order matters: listeners and cells may read SelectedId(), and IsApplied compares with the
  // profile, so both are up to date before the cells refresh and Selected fires.
  selectedId_ = id;
  SelectInProfile(id);
  ItemData().View(id);
  The::PlayerProfile()->Save();
  RefreshStatusAll();
  Selected(ItemType(), id);
}
void GaragePage::SelectInProfile(int id) { ItemData().TrySelect(id); }

void GaragePage::OnCellClicked(int id) {
  SelectItem(id);
  clickSound.Play();
}

void GaragePage::ScrollToItem(int id, float duration, const Action<>& onFinish) {
  scrollRoutine_.Stop();
  if (auto cell = FindCell(id)) {
    scrollRoutine_ = UI::ScrollUtilities::ScrollToElementByYCoroutine(this, scroll, cell, duration, onFinish);
  } else {
    // In this case onFinish is not called.
    LogError(Format("Item with ID {0} not found in the list.", id));
  }
}
void GaragePage::ScrollToItemInstant(int id) {
  scrollRoutine_.Stop();
  if (auto cell = FindCell(id)) UI::ScrollUtilities::ScrollToElementByYInstant(*scroll, *cell);
}

Routine GaragePage::RefreshFade() {
  if (!fade) co_return;
  co_await NextFrame();  // it is arranged by then
  fade->SetActive(scroll->content->Size().y > scroll->View().Size().y);
}

void GaragePage::UnlockRoulette(std::vector<int> itemIds, int finalItemId, const Action<>& onFinish) {
  roulette_.Stop();
  roulette_ = Roll(std::move(itemIds), finalItemId, onFinish);
}
Routine GaragePage::Roll(std::vector<int> itemIds, int finalItemId, Action<> onFinish) {
  if (itemIds.size() > 1) {
    Random::Effects().Shuffle(itemIds);
    constexpr size_t jumps = 5;
    // With three ids, the highlight visits shuffled places 0, 1, 2, 0, 1 and then finalItemId, 0.2
    // seconds each. A single id skips the jumps.
    for (size_t i = 0; i <= jumps; ++i) {
      FakeSelection(i < jumps ? itemIds[i % itemIds.size()] : finalItemId);
      co_await Delay(0.2, TimeFlow::Unscaled);
    }
  }
  ScrollToItem(finalItemId, 0.5f, onFinish);
  // Forced, because finalItemId may be selected already, and the cells must still be refreshed
  // after the fake highlights.
  SelectItemForced(finalItemId);
}

}  // namespace Ortavia::Velodash
