// What a save of data version 410 to 499 has in another form than today.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Sources/game/PlayerProfile/OldRecords.h"

namespace Ortavia::Velodash {

struct BattlePassPlayerData {
  int64_t seasonEndTime = 0;
  int currentSeason = -1;
  bool isSeasonStartAnnounceWasPresented = false;
  int currentSeasonPoints = 0;
  std::vector<int> claimedFreeStages;
  std::vector<int> claimedPremiumStages;

  REFLECTED(BattlePassPlayerData);
};

struct ReceivedCarDetailsGameData {
  struct AvailableDetailsData {
    int id = 0;
    int quantity = 0;
    REFLECTED(AvailableDetailsData);
  };

  std::vector<AvailableDetailsData> availableDetails;

  REFLECTED(ReceivedCarDetailsGameData);
};

struct AppliedCarDetailsGameData {
  struct AppliedDetailData {
    ESpec Spec = ESpec::Handling;
    bool IsSlotWasPurchased = false;
    int AppliedDetailID = 0;
    REFLECTED(AppliedDetailData);
  };

  std::vector<AppliedDetailData> appliedDetails;

  REFLECTED(AppliedCarDetailsGameData);
};

struct OldCarUpgradeState {
  int carId = 0;
  int carTier = 0;
  int weightLevel = 0;
  int maxSpeedLevel = 0;
  int accelerationLevel = 0;
  AppliedCarDetailsGameData appliedCarDetails;

  REFLECTED(OldCarUpgradeState);
};

struct OldCarUpgradeGameData {
  std::vector<OldCarUpgradeState> carUpgradeStates;

  REFLECTED(OldCarUpgradeGameData);
};

/// What today's profile has no place for in saves of the versions 410 to 499.
struct PlayerProfile_41X {
  int savedDataVersion = 0;
  UnlockableItemsUnlockOrderOverridesData itemsUnlockOrderOverridesData;
  BattlePassPlayerData battlePassData;
  TutorialsProgressPlayerData tutorialsProgressPlayerData;
  OldCarUpgradeGameData carUpgradeData;
  ReceivedCarDetailsGameData receivedCarDetailsData;

  /// Sets it aside under a key of its own.
  static void SetAside(const std::string& profileJson);

  REFLECTED(PlayerProfile_41X);
};

}  // namespace Ortavia::Velodash
