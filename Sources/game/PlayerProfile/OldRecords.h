// Parts of older saves. They are kept, so that nothing a player had is lost; only patches read them.
#pragma once

#include <cstdint>
#include <string>
#include <vector>
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Values/Currency.h"

namespace Ortavia::Velodash {

// Amounts by currency type, as a list that is searched from the front. Nothing here keeps a type
// from occurring twice if the loaded data has it so.
struct CurrenciesData {
  struct CurrencyData {
    ECurrencyType currencyType = ECurrencyType::Money;
    bool hasBeenReceived = false;
    int amount = 0;
    REFLECTED(CurrencyData);
  };

  std::vector<CurrencyData> currenciesData;

  CurrencyData& GetCurrencyData(ECurrencyType type);  // an empty one for a new type
  // Not const, because asking for a type that isn't listed adds a record for it, with the amount
  // 0.
  int GetCurrencyAmount(ECurrencyType type) { return GetCurrencyData(type).amount; }

  REFLECTED(CurrenciesData);
};

struct CarCardsGameData {
  struct CardAmountData {
    int carID = 0;
    int amount = 0;
    REFLECTED(CardAmountData);
  };

  std::vector<CardAmountData> carCards;

  REFLECTED(CarCardsGameData);
};

struct CarsSelectedCustomizationData {
  struct CarSelectedCustomizationData {
    int CarID = 0;
    int SelectedNeon = 1;
    int SelectedTires = 1;
    int SelectedSkin = 1;
    REFLECTED(CarSelectedCustomizationData);
  };

  std::vector<CarSelectedCustomizationData> carsSelectedCustomizationData;

  REFLECTED(CarsSelectedCustomizationData);
};

// The patches carry this over into unlockChest: the flag becomes OpenedBefore, and for saves from
// 500 to 999 the level count becomes SinceLastOpenCounter too.
struct FinishChestsPlayerData {
  bool firstFreeItemFromChestIsReceived = false;
  int currentRewardIndex = -1;
  int levelCountSinceLastChestWasOpened = 0;

  REFLECTED(FinishChestsPlayerData);
};

// These numbers are what saves contain, so changing one changes the meaning of existing saves. The
// fixed int type lets a value hold an old number such as 40, which has no name here, until
// RemapTutorials has run.
enum class ETutorialType : int {
  CarMaxSpeedUpgradeTutorial = 0,
  WildCardsTutorial = 2,
  WildCardsExplanationPopup = 3,
  AdSkipTicketsExplanationPopup = 4,
  BattlePassTutorial = 5,
  CarTierBonusExplanationPopup = 6,
  TournamentsUnlockPopup = 7,
  CarDetailsExplanationPopup = 8,
  CarTierUpgradeTutorial = 9,
  ApplyCarDetail = 10,
  // Not in the table of RemapTutorials, so it means the same before and after the conversion.
  SwipeToMoveTutorial = 100,
};

struct TutorialsProgressPlayerData {
  // May hold old or new numbers, and nothing in the record tells which; the version of the save
  // decides whether to convert.
  std::vector<ETutorialType> completedTutorials;
  std::vector<int> receivedTutorialChests;

  /// From the numbers that saves of the versions 413 to 999 have.
  void RemapTutorials();

  REFLECTED(TutorialsProgressPlayerData);
};

struct PlayerProfileInfo {
  std::string playerName;
  int avatarID = 0;
  bool isSetupCompleted = false;

  REFLECTED(PlayerProfileInfo);
};

struct TournamentsPlayerData {
  struct TournamentLeagueData {
    int leagueID = 0;
    std::vector<int> defeatedOpponentsIndexes;
    std::vector<int> claimedRewardIndexes;
    bool leaguesCupCountIsFrozen = false;
    int additionalLeagueCupsForLevelsFactor = 0;
    int additionalLeagueCupsForPlayerLosesFactor = 0;
    REFLECTED(TournamentLeagueData);
  };

  std::vector<TournamentLeagueData> tournamentLeagueDatas;
  int playerLeagueID = 1;
  bool isFirstLeagueCompleted = false;
  bool oneOnOneRaceIsBlocked = false;
  int attemptCountOnCurrentOpponent = 0;
  int levelCountToAddCupsForLeagues = 0;
  bool isOneOnOneIAPOfferWasPurchased = false;

  REFLECTED(TournamentsPlayerData);
};

struct ItemUnlockOrderOverrideData {
  int m_ItemID = 0;
  int unlockOrderOverride = 0;

  REFLECTED(ItemUnlockOrderOverrideData);
};

// The overrides for one kind of item. The patch from 500 makes one new priority entry out of each
// of these, with the item numbers and order values unchanged.
struct ItemTypeItemsUnlockOrderOverridesData {
  EUnlockableItemType m_ItemType = EUnlockableItemType::Car;
  std::vector<ItemUnlockOrderOverrideData> itemUnlockOrderOverrides;

  REFLECTED(ItemTypeItemsUnlockOrderOverridesData);
};

struct UnlockableItemsUnlockOrderOverridesData {
  std::vector<ItemTypeItemsUnlockOrderOverridesData> itemsUnlockOrderOverridesData;

  REFLECTED(UnlockableItemsUnlockOrderOverridesData);
};

}  // namespace Ortavia::Velodash
