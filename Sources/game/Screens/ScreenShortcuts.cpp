/*
 * Opens screens and popups that several features lead to, and chooses between their variants by
 * game parameters. GarageType, ResultsType and CarUnlockType map a setting to a window type, which
 * the other methods hand to the UI controller. The first two answer null when they can't choose,
 * and their callers then skip that window; CarUnlockType has to return a reference and throws
 * instead. The start and back buttons reach the level services once they are clicked.
 */
#include "Sources/game/Screens/ScreenShortcuts.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/game/Boosters/UI/BoosterScreenUI.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/OldRecords.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Screens/BossMapScreenUI.h"
#include "Sources/game/Screens/CarUnlockScreenUI.h"
#include "Sources/game/Screens/CountdownScreenUI.h"
#include "Sources/game/Screens/GameplayScreen/RaceModeScreenUI.h"
#include "Sources/game/Screens/GarageScreen/VariantA/GarageScreenUI_A.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/Screens/GarageScreen/VariantC/GarageScreenUI_C.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedBonusMeterUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Screens/UnlockProgressScreenUI.h"
#include "Sources/game/Screens/UpgradeScreen/NotEnoughDetailsPopupUI.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelStartScreenUI.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelsScreenUI.h"
#include "Sources/game/Store/UI/NotEnoughMoneyRewardedPopupUI.h"
#include "Sources/game/Store/UI/StoreScreenWithOffersUI.h"
#include "Sources/game/UI/Windows/Base/IScreenShortcuts.h"

using engine::Ref;
using engine::TypeInfo;

namespace Ortavia::Velodash {

/// Null for a layout that isn't known.
static const TypeInfo* GarageType() {
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  if (!parameters) return nullptr;
  // Without a default, a value with no case ends up at the null below. A new layout needs a case
  // here and in CarUnlockType, which reads the same setting.
  switch (parameters->data.GarageTypeSelector().UsedType()) {
    case EGarageType::Standart:
      return &engine::TypeOf<GarageScreenUI_A>();
    case EGarageType::VariantB:
      return &engine::TypeOf<GarageScreenUI_BV>();
    case EGarageType::VariantC:
      return &engine::TypeOf<GarageScreenUI_C>();
  }
  return nullptr;
}
// Serves the preload alone: the results window that the current settings ask for, or null as in
// GarageType.
static const TypeInfo* ResultsType() {
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  if (!parameters) return nullptr;
  switch (parameters->data.LevelCompletedUI) {
    case ELevelCompletedUI::Base:
      return &engine::TypeOf<LevelCompletedUI>();
    case ELevelCompletedUI::New:
      return &engine::TypeOf<LevelCompletedUIA>();
    case ELevelCompletedUI::WithBonusMeter:
      return &engine::TypeOf<LevelCompletedBonusMeterUI>();
  }
  return nullptr;
}

namespace {
struct ScreenShortcuts final : IScreenShortcuts {
  void PreloadScreens(UIController& ui) const override;
  void ChangeScreenUIToGarage(UIController& ui, Ref<UIWindowParameters> parameters,
                              bool showEvenIfAlreadyOpened) const override;
  void ShowCarInGarage(UIController& ui, int carId, const std::string& previousScreenName) const override;
  void ChangeScreenUIToStore(UIController& ui, StoreScreenTab tab, StorePanelScrollPosition scrollPosition,
                             StoreReturnScreen returnScreen, StoreOpenType openType) const override;
  void ShowStartScreenUI(UIController& ui) const override;
  void ShowSpecialLevelStartScreenUI(UIController& ui) const override;
  void ShowNoDetailsPopupIfSpecialLevelsAvailable(UIController& ui) const override;
  void ShowNotEnoughMoneyRewardedPopup(UIController& ui, int missingCurrencyAmount) const override;
};
}  // namespace
// Holds no data: its methods take the controller to work on as an argument, so one constant
// instance is enough.
static const ScreenShortcuts shortcuts;

void ScreenShortcuts::PreloadScreens(UIController& ui) const {
  using namespace RiruzuraVozav::PerformanceLogging;
  // The name keeps the scope alive to the end of the method; a temporary would be gone before the
  // first request.
  auto scope = PerformanceLogger::Begin(PerformanceLoggerKeys::PreloadScreens);
  ui.PreloadScreen<StartScreenUI>();
  // This type is chosen at run time, so it goes by TypeInfo instead of a template argument. The
  // empty callback means that nothing more is done here when the window arrives.
  ui.GetWindowAsync(RaceModeScreenUI::TypeNow(), {});
  if (const TypeInfo* garage = GarageType()) ui.GetWindowAsync(*garage, {});
  ui.PreloadScreen<CountdownScreenUI>();
  ui.PreloadScreen<BossMapScreenUI>();
  ui.PreloadScreen<UnlockProgressScreenUI>();
  ui.PreloadScreen<UpgradeScreenUI>();
  if (const TypeInfo* results = ResultsType()) ui.GetWindowAsync(*results, {});
  auto boosters = ParametersOf<BoostersParameters>();
  if (boosters && boosters->internalData.BoostersEnabled) ui.PreloadScreen<BoosterScreenUI>();
}

void ScreenShortcuts::ChangeScreenUIToGarage(UIController& ui, Ref<UIWindowParameters> parameters,
                                             bool showEvenIfAlreadyOpened) const {
  if (const TypeInfo* garage = GarageType()) {
    ui.ChangeScreenUITo(*garage, std::move(parameters), showEvenIfAlreadyOpened);
  }
}
// Gets the garage window first, gives it the car, and changes the screen from the callback.
// Setting the car before the change means that the garage has it by the time it is shown. An
// unknown layout ends the method before anything is loaded.
void ScreenShortcuts::ShowCarInGarage(UIController& ui, int carId,
                                      const std::string& previousScreenName) const {
  const TypeInfo* type = GarageType();
  if (!type) return;
  // The callback may run after this method has returned, so it copies the ID and the name. `ui`
  // goes by reference and has to outlive it.
  ui.GetWindowAsync(*type, {&ui, [&ui, carId, previousScreenName](const Ref<UIWindowBase>& window) {
                              // A window that isn't a GarageScreenUI_BV opens without being told
                              // the car.
                              if (const auto garage = engine::As<GarageScreenUI_BV>(window))
                                garage->SetCarIDToShow(carId);
                              auto parameters = engine::New<GarageScreenUI_B::Parameters>();
                              parameters->PreviousScreenName = previousScreenName;
                              ui.ChangeScreenUIToGarage(parameters);
                            }});
}
void ScreenShortcuts::ShowStartScreenUI(UIController& ui) const {
  auto parameters = engine::New<StartScreenUI::Parameters>();
  // The service is looked up on the click, not when the screen opens.
  parameters->startGameButtonClicked = {&ui, [] { The::LevelSetupUtility()->StartupLevel(); }};
  const RewardsAndProgressionData& rules = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  parameters->isGarageAvailable = rules.IsGarageOpen();
  parameters->isStoreAvailable = rules.IsStoreOpen();
  ui.ChangeScreenUITo<StartScreenUI>(parameters, true);
}

// There are two stores. In a season that is active or waits for content, the one with offers opens
// at `tab`; otherwise the plain one opens and `tab` plays no part. If the store with offers is
// already the current screen, it just changes its tab, and the scroll position, return screen and
// open type aren't passed on.
void ScreenShortcuts::ChangeScreenUIToStore(UIController& ui, StoreScreenTab tab,
                                            StorePanelScrollPosition scrollPosition,
                                            StoreReturnScreen returnScreen, StoreOpenType openType) const {
  using MonthlyEvent::MonthlyEventState;
  // Fills in what both stores' parameters share. Capturing by reference holds because both calls
  // are made before this method returns.
  auto goTo = [&](const TypeInfo& store, const Ref<StoreScreenBaseParameters>& parameters) {
    parameters->scrollToOffer = scrollPosition;
    parameters->returnScreen = returnScreen;
    parameters->storeOpenType = openType;
    ui.ChangeScreenUITo(store, parameters);
  };
  const auto& months = The::MonthlyEventService();
  // No service, no access for the player and no current event all end up as a null season.
  const Ref<MonthlyEvent::MonthlyEvent> season =
      months && months->AvailableForPlayer() ? months->CurrentEvent() : nullptr;
  if (!season || (season->State() != MonthlyEventState::Active &&
                  season->State() != MonthlyEventState::WaitingForContent)) {
    return goTo(engine::TypeOf<StoreScreenUI>(), engine::New<StoreScreenBaseParameters>());
  }
  if (auto store = engine::As<StoreScreenWithOffersUI>(ui.CurrentActiveScreenUI()))
    return store->OpenTab(tab);
  auto parameters = engine::New<StoreScreenWithOffersUI::Parameters>();
  parameters->OpenType = OpenType::Manual;
  parameters->PreviousScreenName = "StartScreenUI";
  parameters->ScreenTab = tab;
  goTo(engine::TypeOf<StoreScreenWithOffersUI>(), parameters);
}

void ScreenShortcuts::ShowSpecialLevelStartScreenUI(UIController& ui) const {
  auto parameters = engine::New<SpecialLevelStartScreenUI::Parameters>();
  parameters->startGameButtonClicked = {&ui, [] { The::LevelSetupUtility()->StartupLevel(); }};
  parameters->backButtonClicked = {&ui, [] {
                                     // The selection is cleared first, so that the transition no
                                     // longer finds a special level chosen.
                                     The::LevelChanger()->SetSelectedSpecialLevel(nullptr);
                                     The::LevelSetupUtility()->PerformLevelTransition(true, true);
                                   }};
  ui.ChangeScreenUITo<SpecialLevelStartScreenUI>(parameters);
}

void ScreenShortcuts::ShowNoDetailsPopupIfSpecialLevelsAvailable(UIController& ui) const {
  using Levels = SpecialLevelsAvailabilityController;
  // Both must hold, or no popup is shown at all: its button leads to the special levels, which
  // would be no use while they are locked or the time isn't in sync.
  if (!Levels::IsSpecialLevelsUnlocked() || !Levels::IsSpecialLevelsTimeInSync()) return;
  auto parameters = engine::New<NotEnoughDetailsPopupUI::Parameters>();
  parameters->onGoToSpecialLevelsClicked = {&ui, [&ui] { ui.ChangeScreenUITo<SpecialLevelsScreenUI>(); }};
  ui.ShowPopupInCurrentContext<NotEnoughDetailsPopupUI>(parameters,
                                                        EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew);
}

void ScreenShortcuts::ShowNotEnoughMoneyRewardedPopup(UIController& ui, int missingCurrencyAmount) const {
  constexpr auto only = EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew;
  auto parameters = engine::New<NotEnoughMoneyRewardedPopupUI::Parameters>(missingCurrencyAmount);
  auto rewards = ParametersOf<RewardsAndProgressionGameParameters>();
  if (rewards && rewards->data.MoneyOfferWithLootbox) {
    ui.ShowPopupInCurrentContext<NotEnoughMoneyLootboxRewardedPopupUI>(parameters, only);
  } else {
    ui.ShowPopupInCurrentContext<NotEnoughMoneyRewardedPopupUI>(parameters, only);
  }
}

// VariantB and VariantC have garages of their own but share a car unlock screen, so VariantC pairs
// GarageScreenUI_C with CarUnlockScreenUI_B.
static const TypeInfo& CarUnlockType() {
  const EGarageType garage =
      ParametersOf<RewardsAndProgressionGameParameters>()->data.GarageTypeSelector().UsedType();
  switch (garage) {
    case EGarageType::Standart:
      return engine::TypeOf<CarUnlockScreenUI>();
    case EGarageType::VariantB:
    case EGarageType::VariantC:
      return engine::TypeOf<CarUnlockScreenUI_B>();
  }
  // Reached by a value with no case, with its number in the message: 7 gives "garage type 7".
  throw engine::RangeError("garage type " + std::to_string(int(garage)));
}
// Differs from the method below in that the caller says in which contexts the popup may show.
void UIHelper::ShowCarUnlockScreen(EPopupShowingContexts showingContext, Ref<UIWindowParameters> parameters,
                                   EPopupEnqueueBehaviourType behaviour) {
  The::UIController()->Popups().ShowPopup(CarUnlockType(), showingContext, std::move(parameters), behaviour);
}
void UIHelper::ShowCarUnlockScreenInCurrentContext(Ref<UIWindowParameters> parameters,
                                                   EPopupEnqueueBehaviourType behaviour) {
  The::UIController()->Popups().ShowPopup(CarUnlockType(), std::move(parameters), behaviour);
}

// Asks which source unlocks the item and lets it lead the player there. An item whose source has
// no ItemSource falls back to special offers, so an ItemSource for SpecialOffer has to exist: the
// last call goes through whichever was found.
void RedirectToItemReceivingUtils::RedirectToItemReceiving(EUnlockableItemType itemType, int itemId,
                                                           EPopupShowingContexts contexts) {
  const ItemSource* source = ItemSource::Of(UnlockItemTypeExtensions::GetUnlockSource(itemType, itemId));
  if (!source) source = ItemSource::Of(EUnlockSource::SpecialOffer);  // one may have it, too
  source->GoThere(itemType, itemId, contexts);
}

}  // namespace Ortavia::Velodash
