// What a special level gives: three chests, and now and then a main prize in one of them.
#pragma once

#include <optional>

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"

namespace Ortavia::Velodash {

struct SpecialLevelRewardChest;

/// Of a mode of the game. It drops after so many ads that were watched for chests of that mode.
struct SpecialLevelsRewardsHelper {
  /// The one that the level promises, until the player has it; then whatever was chosen for the mode.
  static std::optional<RewardItem> GetMainPrize(const SpecialLevelConfig& specialLevelConfig);
  static bool IsPromisedPrizeReceived(const SpecialLevelConfig& specialLevelConfig);
  static void OnRewardedAdWasWatchedToGetChestReward(EGameModeType gameModeType);

  /// Chooses and stores a new one; none when there is nothing left to win.
  static std::optional<RewardItem> TrySetupNewReward(EGameModeType gameModeType);
  static std::optional<RewardItem> TryGetRandomNotUnlockedItem();
};

/// The chests of one level, one after another.
class SpecialLevelChestRewardResolver {
 public:
  static constexpr int MaxRewardChestsCount = 3;

  void Init(const engine::Ref<SpecialLevelConfig>& specialLevelConfig);
  const std::optional<RewardItem>& MainPrize() const { return mainPrize; }
  int CurrentRewardChestIndex() const { return currentRewardChestIndex; }
  const SpecialLevelRewardChest& RewardChest() const;
  /// Gives what the current chest holds, and tells what it was. None when it gave nothing.
  std::optional<RewardItem> TryGiveCurrentChestReward();
  /// False after the last one.
  bool TrySelectNextChestIndex();

 private:
  bool IsMainPrizeDue() const;
  std::optional<RewardItem> GiveMainPrize();
  std::optional<RewardItem> GiveOrdinaryReward();

  engine::Ref<SpecialLevelConfig> specialLevelConfig;
  std::optional<RewardItem> mainPrize;
  int currentRewardChestIndex = 0;
};

}  // namespace Ortavia::Velodash
