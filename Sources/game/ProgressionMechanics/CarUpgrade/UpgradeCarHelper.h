// The rules of making cars better: stages of the specs, tiers, and details.
#pragma once

#include <array>
#include <optional>
#include <utility>
#include <vector>

#include "Sources/game/Data/Car/Car.h"
#include "Sources/game/Data/Details/CarDetailsBank.h"

namespace Ortavia::Velodash {

class CarUpgradeState;

/// A spec climbs the stages of the car's tier. When all three are at their last stage, the car may go up one
/// tier, where they start anew. Details add to the specs, up to the car's limits.
struct UpgradeCarHelper {
  static constexpr std::array allSpecs{ESpec::Handling, ESpec::TopSpeed, ESpec::Acceleration};
  using SpecLevels = std::vector<std::pair<ESpec, int>>;

  // ---- Tiers ----
  static int GetCarTierLevelCurrent(int carId);
  static int GetCarTierLevelMax(int carId);
  static bool IsCarTierMax(int carId) { return GetCarTierLevelCurrent(carId) == GetCarTierLevelMax(carId); }
  static int GetCarTierLevelNext(int carId);
  /// Free. False unless all specs are full and there is another tier.
  static bool TryUpgradeTier(int carId);
  static bool IsAllSpecMax(int carId);
  static bool IsAllSpecMax(int carId, const SpecLevels& specLevels);
  static bool IsCarTierAndSpecsFullyUpgraded(int carId) { return IsCarTierMax(carId) && IsAllSpecMax(carId); }
  static bool IsCarFullyUpgraded(int carId) {
    return IsCarTierAndSpecsFullyUpgraded(carId) && IsAllDetailsMax(carId);
  }
  /// One for each tier that lies behind the car; all when there is nothing left to climb.
  static constexpr int starsMax = 3;
  static int GetStars(int carId, int tier) { return IsCarTierAndSpecsFullyUpgraded(carId) ? starsMax : tier; }
  static int GetStars(int carId) { return GetStars(carId, GetCarTierLevelCurrent(carId)); }
  struct CarTierInfo {
    bool isFullyUpgraded;
    int maxTier;
  };
  static CarTierInfo GetCarTierInfo(int carId, int tier, const SpecLevels& specLevels);
  static CarTierInfo GetCarTierInfo(int carId);

  // ---- Stages ----
  static const std::vector<SpecUpgradeStage>& GetAllUpgradeStages(int carId, int tierId, ESpec spec);
  static const std::vector<SpecUpgradeStage>& GetAllUpgradeStagesCurrent(int carId, ESpec spec);
  static int GetSpecLevelCurrent(int carId, ESpec spec);
  static void SetSpecLevelCurrent(int carId, ESpec spec, int level);
  static int GetSpecLevelMax(int carId, ESpec spec);
  /// 0 for a tier that the car lacks.
  static int GetMaxSpecLevel(int carId, int tierId, ESpec spec);
  static bool IsSpecMax(int carId, ESpec spec) {
    return IsSpecMax(carId, spec, GetSpecLevelCurrent(carId, spec));
  }
  static bool IsSpecMax(int carId, ESpec spec, int specLevel) {
    return specLevel >= GetSpecLevelMax(carId, spec);
  }
  static int GetSpecLevelNext(int carId, ESpec spec);
  // Of the next stage; the largest int when there is none.
  static int GetSpecUpgradeCost(int carId, ESpec spec);
  static int GetSpecUpgradePremiumCost(int carId, ESpec spec);
  /// False, and nothing is spent, when it is full or the player has too little.
  static bool TryUpgradeSpec(int carId, ESpec spec);
  /// For nothing: an ad paid for it.
  static bool ForceUpgradeSpec(int carId, ESpec spec);

  // ---- Values of the specs ----
  static int GetSpecValueCurrent(int carId, ESpec spec);
  static int GetSpecValueCurrent(int carId, ESpec spec, int specLevel);
  static int GetSpecValueCurrentWithDetails(int carId, ESpec spec);
  static int GetSpecValueNext(int carId, ESpec spec);
  static int GetSpecValueNextWithDetails(int carId, ESpec spec);
  static int GetSpecValueMax(int carId, ESpec spec);  // with all details
  static int GetSpecValueMin(int carId, ESpec spec);
  /// Of all cars, as the scale of the bars.
  static int GetSpecValueMaxForAll(ESpec spec);
  static int GetAllSpecsValueCurrentWithDetails(int carId);
  static int GetAllSpecsValueMax(int carId);
  static int GetAllSpecsValueMin(int carId);

  // ---- Rank: the specs as one number ----
  static float GetRankMinCoefficient(int carId);
  static float GetRankMaxCoefficient(int carId);
  static int GetRankCurrent(int carId);
  static int GetRankMax(int carId);

  // ---- Prizes for upgrades within a tier ----
  static int GetAllSpecLevelSumCurrent(int carId);
  static int GetAllSpecLevelSumMax(int carId);
  static std::vector<engine::Ref<CarUpgradePrize>> GetUpgradePrizesCurrent(int carId,
                                                                           bool excludeBelowCurrentLevelSum);
  /// The one for exactly what the car has reached; unset when there is none.
  static engine::Ref<CarUpgradePrize> CanClaimUpgradePrize(int carId);
  static engine::Ref<CarUpgradePrize> TryClaimUpgradePrize(int carId);
  static void ClaimUpgradePrize(const CarUpgradePrize& prize);

  // ---- Which car to upgrade. None when all are full ----
  static std::optional<int> GetFirstCarForSpecUpgrade();
  /// The selected car before all others.
  static std::optional<int> SelectCarForSpecUpgrade();
  static ECarType GetCarType(int carID);

  // ---- Details ----
  static int GetDetailsMaxValue(int carID, ESpec spec);
  static int GetDetailsCurrentValue(int carID, ESpec spec);
  static bool IsDetailsMax(int carID, ESpec spec) {
    return GetDetailsCurrentValue(carID, spec) == GetDetailsMaxValue(carID, spec);
  }
  static bool IsAllDetailsMax(int carID);
  /// From the player's stock, what fits this car and spec. One of each.
  static std::vector<engine::Ref<CarDetail>> GetAvailableDetails(int carID, ESpec spec);
  static int GetAvailableDetailsAmount(int carID, ESpec spec);
  /// The rarest; unset when there is none.
  static engine::Ref<CarDetail> GetLastAvailableCarDetail(int carID, ESpec spec);
  static bool HasAnyAvailableDetail(int carID);
  static bool TryApplyDetail(int carID, int carDetailID);
  static bool ThereAreDetailsToApply();
};

}  // namespace Ortavia::Velodash
