// An amount of something that the player has.
#pragma once

#include <string>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

// The numbers are written out and leave gaps, so an entry can be added without shifting others.
// ToText uses the names, so renaming one changes that text.
enum class ECurrencyType : int {
  Money = 0,
  Premium = 1,
  AdSkipTicket = 2,
  WildCard = 3,
  LeagueCup = 4,
  NitroBoosterCharge = 10,
  ShieldBoosterCharge = 11,
  BattlePassSeasonPoints = 12,
  RocketBoosterCharge = 13,
  AdsWatches = 14,
  DailyChallengeStars = 15,
  DailyChallengeCoins = 16,
  BattlePassXP = 100,
  LeaderboardScore = 101,
  MonthlyEventCurrency = 102,
  MonthlyEventSeasonPoints = 103,
};

struct Currency {
  int Value = 0;
  ECurrencyType Type = ECurrencyType::Money;

  // Compares the type too: 0 Money and 0 Premium are not equal.
  bool operator==(const Currency&) const = default;
  std::string ToText() const;  // "250 Money"
  void RefuseFaults() const;

  REFLECTED(Currency);
};

}  // namespace Ortavia::Velodash
