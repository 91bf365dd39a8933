/*
 * Describes the current monthly event as a source of unlockable items: whether it has a given
 * item, how the button reads and where that button leads. GoThere chooses between the event's main
 * screen, opened at the step that gives the item, and the offers tab of the store.
 */
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupMain.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/UI/Utils/StoreReturnScreen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

static const struct MonthlyEventItems final : ItemSource {
  MonthlyEventItems() : ItemSource(EUnlockSource::MonthlyEvent) {}
  bool IsActive(EUnlockableItemType itemType, int itemId) const override {
    return UnlockCommonHelper::IsInCurrentMonthlyEvent(itemType, itemId);
  }
  bool IsPremium() const override { return false; }
  LocalizedText Label() const override { return LocalizedText("view", "View"); }
  /// To the step that gives the item, or else to the season's offers.
  void GoThere(EUnlockableItemType itemType, int itemId, EPopupShowingContexts) const override {
    const auto season =
        engine::As<MonthlyEvent::DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent());
    // Without a current event of this kind there is nowhere to lead, so the player stays where he
    // is.
    if (!season) return;
    const auto step = season->StepThatGives(itemType, itemId);
    if (!step) return The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Offers);
    // No screen may be active here; the name passed on is then empty.
    const engine::Ref<UIWindowBase>& screen = The::UIController()->CurrentActiveScreenUI();
    MonthlyEvent::MonthlyEventPopupMain::Open(season, screen ? screen->GetScreenName() : "", step);
  }
} items;

}  // namespace Ortavia::Velodash
