// Rules about the player's progress that configs ask for.
#pragma once

#include <vector>

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"

namespace Ortavia::Velodash {

class ConditionBase : public engine::Object {
 public:
  bool inverseCondition = false;
  virtual bool IsConditionMet() const { return Holds() != inverseCondition; }

 protected:
  virtual bool Holds() const = 0;
  REFLECTED(ConditionBase);
};

struct ConditionWrapper {
  engine::Ref<ConditionBase> condition;
  REFLECTED(ConditionWrapper);
};

class BattlePassSeasonEndCondition final : public ConditionBase {
 public:
  int battlePassSeasonIndex = 0;
  bool Holds() const override;
  REFLECTED(BattlePassSeasonEndCondition);
};

/// It is among the next cars of its kind in the bank. Never of a car that the player has, inverse or not.
class CarAvailableForPurchaseStateCondition final : public ConditionBase {
 public:
  int carID = 0;
  int carUnlockOrderOffset = 0;  // so many others may come before it
  bool IsConditionMet() const override;
  bool Holds() const override;
  REFLECTED(CarAvailableForPurchaseStateCondition);
};

class CarTierCondition final : public ConditionBase {
 public:
  int carID = 0;
  bool requiresMaxTier = true;
  int requiredTier = 0;
  bool Holds() const override;
  REFLECTED(CarTierCondition);
};

class CompletedLevelsNumberCondition final : public ConditionBase {
 public:
  int levelNumber = 0;  // that the player is at
  bool Holds() const override;
  REFLECTED(CompletedLevelsNumberCondition);
};

class ItemReceiveStateCondition final : public ConditionBase {
 public:
  EUnlockableItemType itemType{};
  int itemID = 0;
  bool Holds() const override;
  REFLECTED(ItemReceiveStateCondition);
};

class ItemUnlockStateCondition final : public ConditionBase {
 public:
  EUnlockableItemType itemType{};
  int itemID = 0;
  bool Holds() const override;
  REFLECTED(ItemUnlockStateCondition);
};

class ItemUnlockAmountCondition final : public ConditionBase {
 public:
  std::vector<EUnlockableItemType> itemTypes;
  uint32_t requiredCount = 1;
  bool Holds() const override;
  REFLECTED(ItemUnlockAmountCondition);
};

class LeaderboardAchievementsCondition final : public ConditionBase {
 public:
  std::vector<EAchievementType> achievementTypes;
  uint32_t requiredCount = 1;
  bool Holds() const override;
  REFLECTED(LeaderboardAchievementsCondition);
};

}  // namespace Ortavia::Velodash
