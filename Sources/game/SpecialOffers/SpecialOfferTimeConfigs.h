// How long an offer runs, and when it comes again. All times in seconds.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "Sources/game/SpecialOffers/SpecialOfferEnumerations.h"
#include "engine/json/General.h"

namespace Ortavia::Velodash {

constexpr int64_t secondsOfADay = 86400;

/// So many runs in a row.
struct PhaseTimeConfig {
  int _repeatCount = 1;
  int64_t _timeInSeconds = secondsOfADay;
  REFLECTED(PhaseTimeConfig);
};

struct PhasicSpecialOfferTimeConfig {
  std::vector<PhaseTimeConfig> _phases;
  bool _isInfinityLastPhase = true;
  /// None once the phases are used up.
  std::optional<int64_t> TryGetTimeInSeconds(int phaseIndex) const;
  REFLECTED(PhasicSpecialOfferTimeConfig);
};

// ---- A run. `skipsCount` runs ended before it without a purchase. ----

class ISpecialOfferShowDurationConfig {
 public:
  virtual int64_t GetShowDurationInSeconds(int skipsCount) const = 0;

 protected:
  ~ISpecialOfferShowDurationConfig() = default;
};

class ConstantSpecialOfferShowDurationConfig final : public engine::Object,
                                                     public ISpecialOfferShowDurationConfig {
 public:
  int64_t _timeInSeconds = secondsOfADay;
  int64_t GetShowDurationInSeconds(int) const override { return _timeInSeconds; }
  REFLECTED(ConstantSpecialOfferShowDurationConfig);
};

class PhasicSpecialOfferShowDurationConfig final : public engine::Object,
                                                   public ISpecialOfferShowDurationConfig {
 public:
  PhasicSpecialOfferTimeConfig _timeConfig;
  int64_t GetShowDurationInSeconds(int skipsCount) const override {
    return _timeConfig.TryGetTimeInSeconds(skipsCount).value_or(0);
  }
  REFLECTED(PhasicSpecialOfferShowDurationConfig);
};

// ---- The wait between two runs ----

class ISpecialOfferRepeatDelayConfig {
 public:
  /// None when it doesn't come again. `wasBought` is said of the last run.
  virtual std::optional<int64_t> TryGetReactivationDelayInSeconds(int skipsCount, bool wasBought) const = 0;
  /// Also true for an offer that never ended.
  bool CheckForReactivationAvailability(int skipsCount, bool wasBought) const {
    return (skipsCount == 0 && !wasBought) || TryGetReactivationDelayInSeconds(skipsCount, wasBought);
  }

 protected:
  ~ISpecialOfferRepeatDelayConfig() = default;
};

class ConstantSpecialOfferRepeatDelayConfig final : public engine::Object,
                                                    public ISpecialOfferRepeatDelayConfig {
 public:
  int64_t _timeInSeconds = secondsOfADay;
  std::optional<int64_t> TryGetReactivationDelayInSeconds(int, bool) const override { return _timeInSeconds; }
  REFLECTED(ConstantSpecialOfferRepeatDelayConfig);
};

class PhasicSpecialOfferRepeatDelayConfig final : public engine::Object,
                                                  public ISpecialOfferRepeatDelayConfig {
 public:
  PhasicSpecialOfferTimeConfig _timeConfig;
  std::optional<int64_t> TryGetReactivationDelayInSeconds(int skipsCount, bool) const override {
    return _timeConfig.TryGetTimeInSeconds(skipsCount);
  }
  REFLECTED(PhasicSpecialOfferRepeatDelayConfig);
};

class ConditionBasedSpecialOfferRepeatDelayConfig final : public engine::Object,
                                                          public ISpecialOfferRepeatDelayConfig {
 public:
  ESpecialOfferRepeatConditions _repeatCondition = ESpecialOfferRepeatConditions::Never;
  engine::Ref<ISpecialOfferRepeatDelayConfig> _repeatDelayConfig =
      engine::New<ConstantSpecialOfferRepeatDelayConfig>();
  std::optional<int64_t> TryGetReactivationDelayInSeconds(int skipsCount, bool wasBought) const override;
  REFLECTED(ConditionBasedSpecialOfferRepeatDelayConfig);
};

// For fields that hold one: {"$type": "Constant", "time_in_seconds": 3600}.
const engine::json::Converter& SpecialOfferShowDurationConfigConverter();
const engine::json::Converter& SpecialOfferRepeatDelayConfigConverter();

}  // namespace Ortavia::Velodash
