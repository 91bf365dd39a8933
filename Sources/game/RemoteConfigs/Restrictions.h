// By what players and devices can be told apart.
#pragma once

#include "Sources/game/RemoteConfigs/SerializableRestriction.h"

namespace Ortavia::Velodash {

enum class EComparisonOperator : int { GreaterOrEqual = 0, Less = 1 };
enum class ECompositeMode : int { All = 0, Any = 1 };

class PlayerLevelRestriction final : public SerializableRestriction {
 public:
  int MinLevel = 0;  // how many the player has played
  EComparisonOperator Operator = EComparisonOperator::GreaterOrEqual;
  bool IsPasses() const override;
  REFLECTED(PlayerLevelRestriction);
};

/// There are no such flags yet, so only the expected value counts.
class FeatureFlagRestriction final : public SerializableRestriction {
 public:
  std::string FeatureKey;
  bool ExpectedValue = true;
  bool IsPasses() const override { return ExpectedValue; }
  REFLECTED(FeatureFlagRestriction);
};

/// By the server's time. Either end may be missing.
class DateTimeRestriction final : public SerializableRestriction {
 public:
  std::string StartDateUtc, EndDateUtc;  // "2025-03-01T00:00:00Z"
  bool IsPasses() const override;
  bool LacksTime() const override;
  REFLECTED(DateTimeRestriction);
};

class PlatformRestriction final : public SerializableRestriction {
 public:
  enum class ETargetPlatform : int { Any = 0, iOS = 1, Android = 2 };
  ETargetPlatform Platform = ETargetPlatform::Any;
  bool IsPasses() const override;
  REFLECTED(PlatformRestriction);
};

class AlwaysTrueRestriction final : public SerializableRestriction {
 public:
  bool IsPasses() const override { return true; }
  REFLECTED(AlwaysTrueRestriction);
};
class AlwaysFalseRestriction final : public SerializableRestriction {
 public:
  bool IsPasses() const override { return false; }
  REFLECTED(AlwaysFalseRestriction);
};

/// Without parts it passes.
class CompositeRestriction final : public SerializableRestriction {
 public:
  ECompositeMode Mode = ECompositeMode::All;
  std::vector<engine::Ref<SerializableRestriction>> Restrictions;
  bool IsPasses() const override;
  bool LacksTime() const override;
  REFLECTED(CompositeRestriction);
};

/// From some days before a season of the month until its end. Without an id any season will do.
class MonthlyEventWindowRestriction final : public SerializableRestriction {
 public:
  std::string EventId;
  int DaysBeforeStart = 7;
  bool IsPasses() const override;
  REFLECTED(MonthlyEventWindowRestriction);
};
/// While the season isn't played; without an id: none of them. Never where there is no season at all.
class MonthlyEventInactiveRestriction final : public SerializableRestriction {
 public:
  std::string EventId;
  bool IsPasses() const override;
  REFLECTED(MonthlyEventInactiveRestriction);
};

// By the version that the player began with.
class FirstLaunchVersionAtLeastRestriction final : public SerializableRestriction {
 public:
  std::string Version;
  bool IsPasses() const override;
  REFLECTED(FirstLaunchVersionAtLeastRestriction);
};
class FirstLaunchVersionAtMostRestriction final : public SerializableRestriction {
 public:
  std::string Version;
  bool IsPasses() const override;
  REFLECTED(FirstLaunchVersionAtMostRestriction);
};

/// Each player has a number from 1 to 100, for good.
class PersistenGroupRestriction final : public SerializableRestriction {
 public:
  int minNumber = 0, maxNumber = 0;
  bool IsPasses() const override;
  REFLECTED(PersistenGroupRestriction);
};

}  // namespace Ortavia::Velodash
