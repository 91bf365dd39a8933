// What the window framework must know of single screens.
#include "Sources/game/UI/Windows/ScreenShortcuts.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/OldRecords.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/UI/Popups/NotEnoughDetailsPopupUI.h"
#include "Sources/game/UI/Popups/NotEnoughMoneyRewardedPopupUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/BoosterScreenUI.h"
#include "Sources/game/UI/Windows/BossMapScreenUI.h"
#include "Sources/game/UI/Windows/CarUnlockScreenUI.h"
#include "Sources/game/UI/Windows/CountdownScreenUI.h"
#include "Sources/game/UI/Windows/GameplayScreen/RaceModeScreenUI.h"
#include "Sources/game/UI/Windows/GarageScreen/VariantA/GarageScreenUI_A.h"
#include "Sources/game/UI/Windows/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/UI/Windows/GarageScreen/VariantC/GarageScreenUI_C.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedBonusMeterUI.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUI.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/UI/Windows/SpecialLevels/SpecialLevelStartScreenUI.h"
#include "Sources/game/UI/Windows/SpecialLevels/SpecialLevelsScreenUI.h"
#include "Sources/game/UI/Windows/StartScreenUI.h"
#include "Sources/game/UI/Windows/StoreScreen/StoreScreenUI.h"
#include "Sources/game/UI/Windows/UnlockProgressScreenUI.h"
#include "Sources/game/UI/Windows/UpgradeScreen/UpgradeScreenUI.h"

using engine::Ref;
using engine::TypeInfo;

namespace Ortavia::Velodash {

/// Null for a layout that isn't known.
static const TypeInfo* GarageType() {
  // Null as well when the parameters themselves aren't there, so callers need only one test before
  // they use the type.
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  if (!parameters) return nullptr;
  // There is no default on purpose of the fall-through: a value outside the three cases leaves the
  // switch and ends at the null below.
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
// Picks the results screen from the game parameters in the same way as GarageType, with null when
// there are no parameters or the value is none of the three. PreloadScreens then leaves that
// screen out.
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

// Asks for the screens ahead of their first use. The garage and the results come in several
// layouts, so only the one the parameters select is requested, and neither is when its type is
// null.
void UIController::PreloadScreens() {
  using namespace RiruzuraVozav::PerformanceLogging;
  // The measurement lasts as long as this object, which is until the method returns.
  auto scope = PerformanceLogger::Begin(PerformanceLoggerKeys::PreloadScreens);
  PreloadScreen<StartScreenUI>();
  // The type is asked for at run time here, so it goes through GetWindowAsync and not through the
  // template, which needs a type fixed in the code. The result isn't waited for.
  GetWindowAsync(RaceModeScreenUI::TypeNow(), {});
  if (const TypeInfo* garage = GarageType()) GetWindowAsync(*garage, {});
  PreloadScreen<CountdownScreenUI>();
  PreloadScreen<BossMapScreenUI>();
  PreloadScreen<UnlockProgressScreenUI>();
  PreloadScreen<UpgradeScreenUI>();
  if (const TypeInfo* results = ResultsType()) GetWindowAsync(*results, {});
  auto boosters = ParametersOf<BoostersParameters>();
  // Boosters count as off when their parameters are null, and their screen is then not requested.
  if (boosters && boosters->internalData.BoostersEnabled) PreloadScreen<BoosterScreenUI>();
}

// ---- Shortcuts ----

void UIController::ChangeScreenUIToGarage(Ref<UIWindowParameters> parameters, bool showEvenIfAlreadyOpened) {
  // With no known layout the call does nothing: the current screen stays and the parameters are
  // dropped.
  if (const TypeInfo* garage = GarageType()) {
    ChangeScreenUITo(*garage, std::move(parameters), showEvenIfAlreadyOpened);
  }
}
void UIController::ShowStartScreenUI() {
  auto parameters = engine::New<StartScreenUI::Parameters>();
  // The start screen only calls this action; what starting means is decided here, by whoever shows
  // the screen.
  parameters->startGameButtonClicked = {this, [] { The::LevelSetupUtility()->StartupLevel(); }};
  const RewardsAndProgressionData& rules = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  parameters->isGarageAvailable = rules.IsGarageOpen();
  parameters->isStoreAvailable = rules.IsStoreOpen();
  ChangeScreenUITo<StartScreenUI>(parameters, true);
}

// Chooses between two stores. During a monthly event that is open to the player and either active
// or waiting for content it is the store with offers, otherwise the plain one. The tab matters
// only to the store with offers.
void UIController::ChangeScreenUIToStore(StoreScreenTab tab, StorePanelScrollPosition scrollPosition,
                                         StoreReturnScreen returnScreen, StoreOpenType openType) {
  using MonthlyEvent::MonthlyEventState;
  // Sets what both kinds of parameters have in common. It captures the arguments by reference, so
  // it must not outlive this call.
  auto goTo = [&](const TypeInfo& store, const Ref<StoreScreenBaseParameters>& parameters) {
    parameters->scrollToOffer = scrollPosition;
    parameters->returnScreen = returnScreen;
    parameters->storeOpenType = openType;
    ChangeScreenUITo(store, parameters);
  };
  const auto& months = The::MonthlyEventService();
  // A null service, an event closed to this player and no current event all end up as a null
  // season, which leads to the plain store below.
  const Ref<MonthlyEvent::MonthlyEvent> season =
      months && months->AvailableForPlayer() ? months->CurrentEvent() : nullptr;
  if (!season || (season->State() != MonthlyEventState::Active &&
                  season->State() != MonthlyEventState::WaitingForContent)) {
    return goTo(engine::TypeOf<StoreScreenUI>(), engine::New<StoreScreenBaseParameters>());
  }
  // When the store with offers is already the active screen, only its tab changes. No new
  // parameters are made, so the scroll position, return screen and open type of this call aren't
  // applied.
  if (auto store = engine::As<StoreScreenWithOffersUI>(currentActiveScreenUI)) return store->OpenTab(tab);
  auto parameters = engine::New<StoreScreenWithOffersUI::Parameters>();
  parameters->OpenType = OpenType::Manual;
  parameters->PreviousScreenName = "StartScreenUI";
  parameters->ScreenTab = tab;
  goTo(engine::TypeOf<StoreScreenWithOffersUI>(), parameters);
}

// Gives the special level's start screen its two ways out: start the level, or go back to the
// ordinary ones.
void UIController::ShowSpecialLevelStartScreenUI() {
  auto parameters = engine::New<SpecialLevelStartScreenUI::Parameters>();
  parameters->startGameButtonClicked = {this, [] { The::LevelSetupUtility()->StartupLevel(); }};
  parameters->backButtonClicked = {this, [] {
                                     // The selection is cleared before the transition, so that the
                                     // transition no longer finds a special level selected.
                                     The::LevelChanger()->SetSelectedSpecialLevel(nullptr);
                                     The::LevelSetupUtility()->PerformLevelTransition(true, true);
                                   }};
  ChangeScreenUITo<SpecialLevelStartScreenUI>(parameters);
}

void UIController::ShowNoDetailsPopupIfSpecialLevelsAvailable() {
  using Levels = SpecialLevelsAvailabilityController;
  // Both conditions must hold, since the popup's button leads to the special levels; otherwise no
  // popup is shown at all.
  if (!Levels::IsSpecialLevelsUnlocked() || !Levels::IsSpecialLevelsTimeInSync()) return;
  auto parameters = engine::New<NotEnoughDetailsPopupUI::Parameters>();
  parameters->onGoToSpecialLevelsClicked = {this, [this] { ChangeScreenUITo<SpecialLevelsScreenUI>(); }};
  ShowPopupInCurrentContext<NotEnoughDetailsPopupUI>(parameters,
                                                     EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew);
}

// Both popups take the same parameters, built around the missing amount, so the setting changes
// only which window type shows them.
void UIController::ShowNotEnoughMoneyRewardedPopup(int missingCurrencyAmount) {
  constexpr auto only = EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew;
  auto parameters = engine::New<NotEnoughMoneyRewardedPopupUI::Parameters>(missingCurrencyAmount);
  auto rewards = ParametersOf<RewardsAndProgressionGameParameters>();
  // Without the game parameters the choice falls on the plain popup.
  if (rewards && rewards->data.MoneyOfferWithLootbox) {
    ShowPopupInCurrentContext<NotEnoughMoneyLootboxRewardedPopupUI>(parameters, only);
  } else {
    ShowPopupInCurrentContext<NotEnoughMoneyRewardedPopupUI>(parameters, only);
  }
}

// Variants B and C share one unlock screen. The result is a reference and can't be null, so an
// unknown garage type throws here, where GarageType would return null.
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
  throw engine::RangeError("garage type " + std::to_string(int(garage)));
}
// Shows the unlock popup that fits the garage layout in the context the caller names. The type is
// worked out again at each call, so it follows the current setting.
void UIHelper::ShowCarUnlockScreen(EPopupShowingContexts showingContext, Ref<UIWindowParameters> parameters,
                                   EPopupEnqueueBehaviourType behaviour) {
  The::UIController()->Popups().ShowPopup(CarUnlockType(), showingContext, std::move(parameters), behaviour);
}
// The same choice of popup, but without a context, which selects the other overload of ShowPopup.
void UIHelper::ShowCarUnlockScreenInCurrentContext(Ref<UIWindowParameters> parameters,
                                                   EPopupEnqueueBehaviourType behaviour) {
  The::UIController()->Popups().ShowPopup(CarUnlockType(), std::move(parameters), behaviour);
}

/// Nothing happens when its feature is still to come.
static void GoTo(std::string_view screen) {
  // A screen is opened only if its type is registered and its asset exists under UI/Screen. The
  // type is tested first, so the pointer is known to be good where it is dereferenced.
  const TypeInfo* type = engine::FindType(screen);
  const bool isThere = type && engine::Assets::Exists("UI/Screen/" + std::string(screen));
  if (isThere) {
    The::UIController()->ChangeScreenUITo(*type, nullptr);
  } else {
    NOT_BUILT;
  }
}

// Takes the player to where an item can be had. Sources with a screen of their own return from
// within the switch; the rest go on to the special offers that contain the item.
void RedirectToItemReceivingUtils::RedirectToItemReceiving(EUnlockableItemType itemType, int itemId,
                                                           EPopupShowingContexts contexts) {
  switch (UnlockItemTypeExtensions::GetUnlockSource(itemType, itemId)) {
    case EUnlockSource::BattlePass:
      return GoTo("BattlePassScreenUI");
    case EUnlockSource::SpecialLevelChestReward:
      // This screen's type is known here, so it is opened directly, without the lookup by name
      // that GoTo does.
      return The::UIController()->ChangeScreenUITo<SpecialLevelsScreenUI>();
    case EUnlockSource::DailyQuestReward:
      return GoTo("DailyQuestsScreenUI");
    case EUnlockSource::DailyDiscountsReward:
      return GoTo("DailyDiscountsScreenUI");
    case EUnlockSource::MonthlyEvent:
      NOT_BUILT;  // the season's main window, at the step that gives the item
      return;
    default:
      break;
  }
  // An offer qualifies if it is started, available though hidden, or active; one of the three is
  // enough.
  const std::vector<Ref<SpecialOfferImplementationBase>> offers =
      UnlockCommonHelper::GetSpecialOffersWithItem(
          itemType, itemId, [](const SpecialOfferImplementationBase& offer) {
            return offer.IsStarted() || offer.IsHiddenAvailable() || offer.IsActive();
          });
  // With no such offer the call ends without showing anything.
  if (offers.empty()) return;
  // Several offers are logged as an error but don't stop the player: with three of them the first
  // in the list is shown.
  if (offers.size() > 1) {
    engine::LogError(engine::Format("Too many {0} offers containing: {1} {2}, selected first", offers.size(),
                                    engine::NameOf(itemType), itemId));
  }
  offers.front()->ShowSpecialOfferPopup(contexts, {}, true);
}

// Decides whether a window may be shown now. The parameters can veto it first, then two windows
// have conditions of their own, and other windows are available.
bool UIWindowAvailabilityHelper::IsWindowAvailable(const engine::TypeInfo& windowType,
                                                   const Ref<UIWindowParameters>& parameters) {
  // Null parameters have no say and don't block the window.
  if (parameters && !parameters->CanShowWindow()) return false;
  // Compared by name, so the string has to match the reflected type name exactly. A null manager
  // makes the battle pass unavailable.
  if (windowType.name == "BattlePassScreenUI") {
    return The::BattlePassManager() && The::BattlePassManager()->IsBattlePassUIAvailable();
  }
  // The unlock state is asked only for the special levels screen; for other names the left side is
  // already true.
  return windowType.name != "SpecialLevelsScreenUI" ||
         SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked();
}

}  // namespace Ortavia::Velodash
