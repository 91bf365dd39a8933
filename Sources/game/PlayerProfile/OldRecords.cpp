/*
 * Registers the fields of the old save records with the engine's reflection and holds the two
 * pieces of logic these records need. One finds a currency's record, adding it when it is missing;
 * the other turns old tutorial numbers into those of ETutorialType. Both change the record they
 * are called on.
 */
#include "Sources/game/PlayerProfile/OldRecords.h"

#include "engine/core/Map.h"

namespace Ortavia::Velodash {

REFLECT(CurrenciesData::CurrencyData) {
  FIELD(currencyType);
  FIELD(hasBeenReceived);
  FIELD(amount);
}
REFLECT(CurrenciesData) { FIELD(currenciesData); }
REFLECT(CarCardsGameData::CardAmountData) {
  FIELD(carID);
  FIELD(amount);
}
REFLECT(CarCardsGameData) { FIELD(carCards); }
REFLECT(CarsSelectedCustomizationData::CarSelectedCustomizationData) {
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
REFLECT(TournamentsPlayerData::TournamentLeagueData) {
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

CurrenciesData::CurrencyData& CurrenciesData::GetCurrencyData(ECurrencyType type) {
  auto found = std::ranges::find(currenciesData, type, &CurrencyData::currencyType);
  // With duplicates the first record wins. Adding one may move the whole vector, so a reference
  // from an earlier call must not be used after a call for a new type.
  return found == currenciesData.end() ? currenciesData.emplace_back(type) : *found;
}

void TutorialsProgressPlayerData::RemapTutorials() {
  constexpr int lobbyExplanation = 5;  // there is no such one any more
  static const engine::Map<int, int> newNumbers{{10, 0}, {11, 9}, {20, 2}, {21, 3}, {30, 4},
                                                {40, 5}, {50, 6}, {60, 7}, {70, 8}, {80, 10}};
  // Has to come before the loop: 40 becomes 5 there, and erasing afterwards would drop that
  // tutorial as well.
  std::erase(completedTutorials, ETutorialType(lobbyExplanation));
  for (ETutorialType& tutorial : completedTutorials) {
    // Each entry is looked up once, so 80 ends as 10 and doesn't go on to 0. Numbers outside the
    // table stay: {5, 10, 40, 100} becomes {0, 5, 100}. A second run would erase the new 5, so a
    // list may be converted once only.
    if (const int* number = newNumbers.TryGet(int(tutorial))) tutorial = ETutorialType(*number);
  }
}

}  // namespace Ortavia::Velodash
