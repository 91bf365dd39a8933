// Gives what a race earns.
#pragma once

#include "engine/core/Object.h"

namespace Ortavia::Velodash {

/// For what the results add to it. The multiplier is that of the car bonus, which the amount holds already;
/// -1: none applied.
class IRaceRewardHandler {
 public:
  virtual void AddCurrency(int amount, int carBonusMultiplierApplied) = 0;
  virtual void AddStars(int amount, int carBonusMultiplierApplied) = 0;

 protected:
  ~IRaceRewardHandler() = default;
};

class RaceRewardHandler final : public engine::Object, public IRaceRewardHandler {
 public:
  RaceRewardHandler(bool isDailyChallengeActive, bool isLeaderboardActive)
      : _isDailyChallengeActive(isDailyChallengeActive), _isLeaderboardActive(isLeaderboardActive) {}
  void AddCurrency(int amount, int carBonusMultiplierApplied) override;
  void AddStars(int amount, int carBonusMultiplierApplied) override;

 private:
  const bool _isDailyChallengeActive, _isLeaderboardActive;
};

}  // namespace Ortavia::Velodash
