#include "Sources/game/PlayerProfile/OldRecords.h"

#include "engine/core/Log.h"
#include "engine/core/Map.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Preferences.h"

namespace Ortavia::Velodash {

REFLECT(OldCurrencyData) {
  FIELD(currencyType);
  FIELD(hasBeenReceived);
  FIELD(amount);
}
REFLECT(CurrenciesData) { FIELD(currenciesData); }
REFLECT(CardAmountData) {
  FIELD(carID);
  FIELD(amount);
}
REFLECT(CarCardsGameData) { FIELD(carCards); }
REFLECT(CarSelectedCustomizationData) {
  FIELD(CarID);
  FIELD(SelectedNeon);
  FIELD(SelectedTires);
  FIELD(SelectedSkin);
}
REFLECT(CarsSelectedCustomizationData) { FIELD(carsSelectedCustomizationData); }
REFLECT(FinishChestsPlayerData) {
  FIELD(firstFreeItemFromChestIsReceived);
  FIELD(currentRewardIndex);
  FIELD(levelCountSinceLastChestWasOpened);
}
REFLECT(TutorialsProgressPlayerData) {
  FIELD(completedTutorials);
  FIELD(receivedTutorialChests);
}
REFLECT(PlayerProfileInfo) {
  FIELD(playerName);
  FIELD(avatarID);
  FIELD(isSetupCompleted);
}
REFLECT(TournamentLeagueData) {
  FIELD(leagueID);
  FIELD(defeatedOpponentsIndexes);
  FIELD(claimedRewardIndexes);
  FIELD(leaguesCupCountIsFrozen);
  FIELD(additionalLeagueCupsForLevelsFactor);
  FIELD(additionalLeagueCupsForPlayerLosesFactor);
}
REFLECT(TournamentsPlayerData) {
  FIELD(tournamentLeagueDatas);
  FIELD(playerLeagueID);
  FIELD(isFirstLeagueCompleted);
  FIELD(oneOnOneRaceIsBlocked);
  FIELD(attemptCountOnCurrentOpponent);
  FIELD(levelCountToAddCupsForLeagues);
  FIELD(isOneOnOneIAPOfferWasPurchased);
}
REFLECT(ItemUnlockOrderOverrideData) {
  FIELD(m_ItemID);
  FIELD(unlockOrderOverride);
}
REFLECT(ItemTypeItemsUnlockOrderOverridesData) {
  FIELD(m_ItemType);
  FIELD(itemUnlockOrderOverrides);
}
REFLECT(UnlockableItemsUnlockOrderOverridesData) { FIELD(itemsUnlockOrderOverridesData); }
REFLECT(BattlePassPlayerData) {
  FIELD(seasonEndTime);
  FIELD(currentSeason);
  FIELD(isSeasonStartAnnounceWasPresented);
  FIELD(currentSeasonPoints);
  FIELD(claimedFreeStages);
  FIELD(claimedPremiumStages);
}
REFLECT(AvailableDetailsData) {
  FIELD(id);
  FIELD(quantity);
}
REFLECT(ReceivedCarDetailsGameData) { FIELD(availableDetails); }
REFLECT(AppliedDetailData) {
  FIELD(Spec);
  FIELD(IsSlotWasPurchased);
  FIELD(AppliedDetailID);
}
REFLECT(AppliedCarDetailsGameData) { FIELD(appliedDetails); }
REFLECT(OldCarUpgradeState) {
  FIELD(carId);
  FIELD(carTier);
  FIELD(weightLevel);
  FIELD(maxSpeedLevel);
  FIELD(accelerationLevel);
  FIELD(appliedCarDetails);
}
REFLECT(OldCarUpgradeGameData) { FIELD(carUpgradeStates); }
REFLECT(PlayerProfile_41X) {
  FIELD(savedDataVersion);
  FIELD(itemsUnlockOrderOverridesData);
  FIELD(battlePassData);
  FIELD(tutorialsProgressPlayerData);
  FIELD(carUpgradeData);
  FIELD(receivedCarDetailsData);
}

OldCurrencyData& CurrenciesData::GetCurrencyData(ECurrencyType type) {
  auto found = std::ranges::find(currenciesData, type, &OldCurrencyData::currencyType);
  return found == currenciesData.end() ? currenciesData.emplace_back(type) : *found;
}

void TutorialsProgressPlayerData::RemapTutorials() {
  constexpr int lobbyExplanation = 5;  // there is no such one any more
  static const engine::Map<int, int> newNumbers{{10, 0}, {11, 9}, {20, 2}, {21, 3}, {30, 4},
                                                {40, 5}, {50, 6}, {60, 7}, {70, 8}, {80, 10}};
  std::erase(completedTutorials, ETutorialType(lobbyExplanation));
  for (ETutorialType& tutorial : completedTutorials) {
    if (const int* number = newNumbers.TryGet(int(tutorial))) tutorial = ETutorialType(*number);
  }
}

void PlayerProfile_41X::SetAside(const std::string& profileJson) {
  PlayerProfile_41X record;
  try {
    if (!profileJson.empty()) engine::json::ReadFieldsInto(record, profileJson);
  } catch (const engine::Error& error) {
    engine::LogError("PlayerProfile_41X load error: " + error.Message());
    record = {};
  }
  if (record.savedDataVersion > 412) record.tutorialsProgressPlayerData.RemapTutorials();
  engine::Preferences::SetText("PlayerProfile_41X", engine::json::WriteFields(record));
  engine::Preferences::Save();
}

}  // namespace Ortavia::Velodash
