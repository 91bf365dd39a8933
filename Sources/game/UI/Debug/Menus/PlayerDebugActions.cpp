/*
 * Changes the player's profile and the running game's parameters directly from debug widgets. One
 * component unlocks items and moves the tier of the selected car, then refreshes what is on
 * screen. The currency block keeps a table with an amount for each currency: the dropdown picks a
 * row, the input field edits it, and adding or setting reads that same row. The settings rows fill
 * their dropdowns from enumerations, pass each choice on to its service, and read the current
 * choices back whenever they are enabled.
 */
#include "Sources/game/UI/Debug/Menus/PlayerDebugActions.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Car/CarMovementExportImport.h"
#include "Sources/game/Level/GameDifficulty.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Screens/GarageScreen/GarageScreenUI.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

REFLECT(PlayerDebugActions) {
  BASE(Component);
  METHOD(UnlockAllCars);
  METHOD(UnlockAllCustomization);
  METHOD(RaiseCarTier);
  METHOD(LowerCarTier);
}
REFLECT(CurrencyBlock) {
  BASE(Component);
  FIELD(amountField);
  FIELD(currencySelector);
  METHOD(HandleAdd);
  METHOD(HandleSet);
}
REFLECT(SettingsDebugRows) {
  BASE(Component);
  FIELD(languageSelector);
  FIELD(gameDifficultySelector);
  FIELD(garageVariantSelector);
  FIELD(speed);
  FIELD(accel);
  METHOD(ResetGameDifficulty);
  METHOD(ResetGarageVariant);
}

// ---- Items ----

void PlayerDebugActions::UnlockAllCars() {
  for (const Ref<Car>& car : The::CarBank()->ItemsT()) {
    // The event is raised only where the call reports success, so its listeners do not hear of the
    // other cars.
    if (The::PlayerProfile()->CarDatas().UnlockAndReceive(car->ID()))
      The::ItemEvents()->ItemReceived.Invoke(car->ID(), EUnlockableItemType::Car, EUnlockSource::Debug,
                                             EItemUnlockCurrencySource::Free);
  }
  // Once after the loop, since a rebuild for each car would be wasted work.
  RefreshGarage();
}
void PlayerDebugActions::UnlockAllCustomization() {
  for (const Enumerator& type : TypeOf<EUnlockableItemType>().enumerators) {
    const auto kind = EUnlockableItemType(type.value);
    // The enumeration also has kinds that are not cosmetic. They are passed over before their data
    // and bank are asked for.
    if (!UnlockItemTypeExtensions::IsCosmetic(kind)) continue;
    UnlockedItemData& own = UnlockItemTypeExtensions::GetPlayerProfileUnlockedItemsData(kind);
    // Unlike the cars, these items are unlocked here without raising ItemReceived.
    for (const auto& item : UnlockItemTypeExtensions::GetDataBank(kind)->Items())
      own.UnlockAndReceive(item->ID());
  }
  RefreshGarage();
}
void PlayerDebugActions::RefreshGarage() {
  // Does nothing unless the garage is the active screen.
  if (const auto garage = As<GarageScreenUI>(The::UIController()->CurrentActiveScreenUI()))
    garage->RebuildAll();
}

// Checks no bounds, so both callers must make sure that the step stays in range. The stats are
// reset after the new tier is set because they depend on it, and the car's look is refreshed last.
static void ChangeTier(int by) {
  const int car = The::PlayerProfile()->SelectedCarID();
  CarUpgradeState& state = The::PlayerProfile()->CarUpgradeData().GetCarUpgradeState(car);
  state.SetCarTier(state.CarTier() + by);
  state.ResetStatsForTier();
  PlayerCarVisualRefreshUtility::RefreshCarVisual(The::PlayerCar(), nullptr, {});
}
void PlayerDebugActions::RaiseCarTier() {
  const int car = The::PlayerProfile()->SelectedCarID();
  // At the top tier it leaves before the change, so no upgrade is announced either.
  if (UpgradeCarHelper::IsCarTierMax(car)) return;
  ChangeTier(1);
  // Raised after the change, so that the level read here is already the new one.
  The::ItemEvents()->CarTierLevelUpgraded.Invoke(car, UpgradeCarHelper::GetCarTierLevelCurrent(car));
}
void PlayerDebugActions::LowerCarTier() {
  // Tier 0 is the lowest: from 1 the car goes to 0, and from 0 nothing happens. Going down raises
  // no upgrade event.
  if (UpgradeCarHelper::GetCarTierLevelCurrent(The::PlayerProfile()->SelectedCarID()) > 0) ChangeTier(-1);
}

// ---- Currencies ----

void CurrencyBlock::OnCreate() {
  using enum ECurrencyType;
  // The order matters, as the index from the dropdown is used directly as the row here. The
  // numbers are the amounts offered at first, and typing replaces them for as long as the
  // component lives.
  _currencyDatas = {{Money, 1000},
                    {Premium, 100},
                    {AdSkipTicket, 1},
                    {NitroBoosterCharge, 1},
                    {ShieldBoosterCharge, 1},
                    {BattlePassXP, 100},
                    {LeaderboardScore, 100},
                    {MonthlyEventCurrency, 100}};
  // Built from the table itself, so option n always names row n, even after rows are added or
  // moved.
  std::vector<std::string> names;
  for (const Data& row : _currencyDatas) names.push_back(NameOf(row.Type));
  currencySelector->SetOptions(std::move(names));
  // The selection starts at row 0, so the field first shows 1000.
  ShowAmount();
  currencySelector->ValueChanged.Subscribe<&CurrencyBlock::OnCurrencySelected>(this);
  amountField->ValueChanged.Subscribe<&CurrencyBlock::OnAmountChanged>(this);
}

void CurrencyBlock::OnCurrencySelected(int index) {
  // Must be set before ShowAmount, which reads the row through it. The amount typed for the
  // previous currency stays in its own row.
  _selectedCurrencyId = index;
  ShowAmount();
}
void CurrencyBlock::OnAmountChanged(const std::string& text) {
  std::string digits = text;
  // Whatever is not a digit is dropped, the minus sign included: "1,000" becomes 1000 and "-15"
  // becomes 15. An amount can therefore not be negative.
  std::erase_if(digits, [](char sign) { return sign < '0' || sign > '9'; });
  // Text that does not parse counts as 0. The number goes into the row first, and ShowAmount then
  // writes it back in its plain form, so "007" turns into "7".
  _currencyDatas[size_t(_selectedCurrencyId)].Amount = TryParse<int>(digits).value_or(0);
  ShowAmount();
}
void CurrencyBlock::ShowAmount() {
  const std::string amount = std::to_string(_currencyDatas[size_t(_selectedCurrencyId)].Amount);
  // Leaves the field alone when it already shows the number, so ordinary typing does not disturb
  // the cursor.
  if (amount == amountField->Value()) return;
  // Without a notification, because OnAmountChanged calls this method and would be called again by
  // its own correction.
  amountField->SetWithoutNotify(amount);
  if (amountField->IsFocused()) amountField->Focus();  // what is typed next comes after it
}

static void Refuse(ECurrencyType type, const char* operation) {
  LogError(Format("{0} not supported to {1}", NameOf(type), operation));
}

void CurrencyBlock::HandleAdd() {
  // A copy of the row. The row keeps its amount, so pressing the button again adds the same amount
  // once more.
  const auto [type, amount] = _currencyDatas[size_t(_selectedCurrencyId)];
  PlayerProfile& profile = *The::PlayerProfile();
  constexpr auto boosterSource = EBoosterUnlockCurrencySource::DebugMenu;
  // Each currency has its own call on the profile, marked with a debug source. A new row in the
  // table needs a case here and in HandleSet, or it is only refused with a logged error.
  switch (type) {
    case ECurrencyType::Money:
      profile.AddCurrency(amount, ECurrencyIncomeSource::DebugMenu, -1);
      break;
    case ECurrencyType::Premium:
      profile.AddPremiumCurrency(amount, EPremiumCurrencyIncomeSource::DebugMenu);
      break;
    case ECurrencyType::AdSkipTicket:
      profile.AddAdsSkipTicket(amount, EAdsSkipTicketIncomeSource::DebugMenu);
      break;
    case ECurrencyType::NitroBoosterCharge:
      profile.BoostersChargesData().AddBoosterCharges(EBoosterType::Nitro, amount, boosterSource);
      break;
    case ECurrencyType::ShieldBoosterCharge:
      profile.BoostersChargesData().AddBoosterCharges(EBoosterType::Shield, amount, boosterSource);
      break;
    case ECurrencyType::BattlePassXP:
      profile.BattlePassData().AddBattlePassExperience(amount, EBattlePassExpIncomeSource::DebugMenu);
      break;
    case ECurrencyType::LeaderboardScore:
      profile.AddLeaderboardsScore(amount, ECurrencyIncomeSource::DebugMenu, -1);
      break;
    case ECurrencyType::MonthlyEventCurrency:
      profile.AddMonthlyEventCurrency(amount, EMonthlyEventCurrencyIncomeSource::DebugMenu, -1);
      break;
    default:
      Refuse(type, "HandleAdd");
  }
}

// There is no direct setting of the score, so the difference is added: from 250, an amount of 400
// adds 150.
static void RaiseScoreTo(int amount) {
  const int64_t score = The::PlayerProfile()->PlayerAccount().Score();
  // An amount equal to the score is refused as well, since nothing would be left to add.
  if (amount <= score) return LogError(Format("Can't set score less than current: {0}", score));
  // For a score of zero or more the difference is at most the amount itself, so it fits an int.
  The::PlayerProfile()->AddLeaderboardsScore(int(amount - score), ECurrencyIncomeSource::DebugMenu, -1);
}

void CurrencyBlock::HandleSet() {
  const auto [type, amount] = _currencyDatas[size_t(_selectedCurrencyId)];
  PlayerProfile& profile = *The::PlayerProfile();
  constexpr auto boosterSource = EBoosterUnlockCurrencySource::DebugMenu;
  switch (type) {
    case ECurrencyType::Money:
      profile.TrySetCurrency(amount, ECurrencyIncomeSource::DebugMenu, ECurrencyOutcomeSource::DebugMenu);
      break;
    case ECurrencyType::Premium:
      profile.TrySetPremiumCurrency(amount, EPremiumCurrencyIncomeSource::DebugMenu,
                                    EPremiumCurrencyOutcomeSource::DebugMenu);
      break;
    case ECurrencyType::AdSkipTicket:
      profile.TrySetAdsSkipTicket(amount, EAdsSkipTicketIncomeSource::DebugMenu,
                                  EAdsSkipTicketOutcomeSource::DebugMenu);
      break;
    case ECurrencyType::NitroBoosterCharge:
      profile.BoostersChargesData().SetBoosterCharges(EBoosterType::Nitro, amount, boosterSource);
      break;
    case ECurrencyType::ShieldBoosterCharge:
      profile.BoostersChargesData().SetBoosterCharges(EBoosterType::Shield, amount, boosterSource);
      break;
    case ECurrencyType::LeaderboardScore:
      // The one currency here that can be raised but not lowered.
      RaiseScoreTo(amount);
      break;
    case ECurrencyType::MonthlyEventCurrency:
      profile.TrySetMonthlyEventCurrency(amount, EMonthlyEventCurrencyIncomeSource::DebugMenu,
                                         EMonthlyEventCurrencyOutcomeSource::DebugMenu);
      break;
    // BattlePassXP ends here: the table offers it and HandleAdd takes it, but it has no case for
    // setting. The profile stays as it was and an error is logged.
    default:
      Refuse(type, "HandleSet");
  }
}

// ---- Settings ----

template <class Enumeration>
static std::vector<std::string> Options(const char* before) {
  // Option n is the nth enumerator. The handlers cast the chosen index straight to the enumeration
  // and OnEnable casts the value back, so the values must run 0, 1, 2 and so on in the order of
  // the enumerators.
  std::vector<std::string> options;
  for (const Enumerator& value : TypeOf<Enumeration>().enumerators)
    options.push_back(before + std::string(value.name));
  return options;
}
// Returns a reference, so that a debug type set through it reaches the shared parameters and not a
// copy.
static GarageTypeSelector& GarageType() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.GarageTypeSelector();
}

void SettingsDebugRows::OnCreate() {
  languageSelector->SetOptions(Options<Localization::ELocaleLanguage>(""));
  languageSelector->ValueChanged +=
      {this, [](int language) {
         The::LocalizationProvider()->ChangeLanguage(Localization::ELocaleLanguage(language));
       }};
  gameDifficultySelector->SetOptions(Options<EGameDifficultyLevel>("Game Difficulty - "));
  gameDifficultySelector->ValueChanged += {
      this, [](int level) { The::GameDifficulty()->SetGameDifficultyOverride(EGameDifficultyLevel(level)); }};
  garageVariantSelector->SetOptions(Options<EGarageType>("Garage Variant - "));
  garageVariantSelector->ValueChanged +=
      {this, [](int type) { GarageType().SetDebugType(EGarageType(type)); }};

  // The two slider handlers capture this reference by value, so they go on using the same
  // parameters after OnCreate has returned.
  const Ref<CarMovementParameters> player = ParametersOf<CarMovementExportImport>()->Player;
  speed->SetValue(player->MaxSpeedKMPerHour);
  // A new speed is written only when the apply button is clicked, not while the slider moves.
  speed->ApplyValueButtonClicked += {this, [player](float value) { player->MaxSpeedKMPerHour = value; }};
  accel->ApplyValueButtonClicked += {this, [player](float value) { player->SetSpeedRangeMultiplier(value); }};
}

// The choices may have changed while the rows were hidden, so they are read afresh. No
// notification is sent, as it would run the handlers above and turn a value that is merely shown
// into an override.
void SettingsDebugRows::OnEnable() {
  languageSelector->SetWithoutNotify(int(The::LocalizationProvider()->CurrentLanguage()));
  gameDifficultySelector->SetWithoutNotify(int(The::GameDifficulty()->SelectedDifficultyLevel()));
  garageVariantSelector->SetWithoutNotify(int(GarageType().UsedType()));
}
void SettingsDebugRows::ResetGameDifficulty() {
  The::GameDifficulty()->ResetGameDifficultyOverride();
  // Called directly to show the level that holds once the override is gone.
  OnEnable();
}
void SettingsDebugRows::ResetGarageVariant() {
  GarageType().ResetDebugType();
  // The dropdown still shows the debug type until it is read again.
  OnEnable();
}

}  // namespace Ortavia::Velodash::DebugUI
