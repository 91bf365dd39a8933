// The economy between races, and which variants of the garage and the results are played.
#pragma once

#include <optional>

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/RewardItems/RewardQueues.h"
#include "Sources/game/Values/EBoss.h"
#include "Sources/game/Values/ESocialNetwork.h"

namespace Ortavia::Velodash {

enum class EBossFailMode : int { WithReward = 0, NoReward = 1 };
enum class EGarageType : int { Standart = 0, VariantB = 1, VariantC = 2 };
enum class ELevelCompletedUI : int { Base = 0, New = 1, WithBonusMeter = 2 };

struct BossSettings {
  EBoss Type{};
  int CupCount = 3;  // to reach it
  int CurrencyReward = 1000;
  int PremiumCurrencyReward = 10;
  void RefuseFaults() const;
  REFLECTED(BossSettings);
};

struct SocialNetworkLink {
  ESocialNetwork Network{};
  std::string DisplayName;
  std::string Url;
  REFLECTED(SocialNetworkLink);
};

struct SocialNetworksData {
  bool FeatureEnabled = true;
  int MinCompletedLevelsToShow = 1;
  int RewardAmount = 50;  // for following one
  JsonList<SocialNetworkLink> Networks;

  SocialNetworksData();
  bool IsFeatureEnabled() const;
  bool IsRewardAvailable(ESocialNetwork network) const;
  /// Null when there is none.
  const SocialNetworkLink* GetLink(ESocialNetwork network) const;
  REFLECTED(SocialNetworksData);
};

/// The configured garage, unless a developer chose another on this device.
class GarageTypeSelector {
 public:
  explicit GarageTypeSelector(EGarageType configType);
  EGarageType ConfigType() const { return configType_; }
  EGarageType UsedType() const { return usedType_; }
  void SetDebugType(EGarageType type);
  void ResetDebugType();

 private:
  EGarageType configType_, usedType_;
};

struct RewardsAndProgressionData {
  // Races before a feature appears; the chests and the bosses have theirs below.
  int LevelsToOpenGarage = 0;
  int LevelsToOpenStore = 1;
  int LevelsToShowProgress = 0;
  bool UseRetryButtonForCommonLevel = false;
  bool ShowPremiumCurrency = true;
  bool CanUnlockInGarage = false;
  // An ad in place of money.
  bool EnableUpgradeByAdWhenNoMoney = true;
  int UpgradeByAdWhenNoMoneyMinLevelIndex = 0;
  int UpgradeRewardedCurrency = 200;
  int ShopRewardedCurrency = 200;
  int NotEnoughMoneyFirstRewardedCurrency = 200;
  int NotEnoughMoneySecondRewardedCurrency = 300;
  std::optional<LootboxChest> NotEnoughMoneyLootbox;
  bool EnableGarageRewarded = true;  // stored, not used, as the garage offers no ad for money
  int GarageRewardedCurrency = 200;
  std::vector<int> CurrencyRewardByPlayerPlace;  // [0]: the winner's
  float DefaultProgressUnlockStep = 0.5f;        // of the bar, a race
  float ProgressFillDuration = 1;
  std::vector<ProgressReward> ProgressRewards;
  int LevelsToShowFirstChest = 2;
  int ChestOpenLevelCount = 6;
  int ChestCurrencyReward = 50;
  std::vector<ChestReward> ChestRewards;
  int LevelsToActivateBossMechanic = 0;
  int MaxPlayerPlaceToGetBossCup = 100;
  bool BossStartByReward = false;
  EBossFailMode BossFailMode = EBossFailMode::WithReward;
  std::vector<BossSettings> Bosses;
  EGarageType garageType = EGarageType::Standart;
  ELevelCompletedUI LevelCompletedUI = ELevelCompletedUI::New;
  bool MoneyOfferWithLootbox = false;
  std::vector<float> BonusMeterMultipliers;
  SocialNetworksData SocialNetworks;

  bool IsGarageOpen() const;
  bool IsStoreOpen() const;
  Velodash::GarageTypeSelector& GarageTypeSelector();
  void RefuseFaults() const;
  bool Uses(std::string_view field) const {
    return field != "NotEnoughMoneyLootbox" || MoneyOfferWithLootbox;
  }

 private:
  std::optional<Velodash::GarageTypeSelector> garageTypeSelector_;
  REFLECTED(RewardsAndProgressionData);
};

class RewardsAndProgressionGameParameters final : public ConfigWithData<RewardsAndProgressionData> {
  REFLECTED(RewardsAndProgressionGameParameters);
};

}  // namespace Ortavia::Velodash
