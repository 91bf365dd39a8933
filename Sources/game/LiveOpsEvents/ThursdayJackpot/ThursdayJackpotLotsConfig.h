// What the jackpot's wheel gives.
#pragma once

#include "packages/base/Runtime/Serialization/JsonList.h"

namespace Ortavia::Velodash::LiveOpsEvents {

/// How the wheel comes to rest, and what is heard and seen then.
enum class EThursdayJackpotRotationType : int { Change = 0, Money = 1, Jackpot = 2 };

struct ThursdayJackpotLotItem {
  int lotId = 0;  // of the wheel's sector that shows it
  int currencyAmount = 0;
  EThursdayJackpotRotationType rotationType = EThursdayJackpotRotationType::Change;
  float chance = 0;  // beside those of the others; content keeps to a sum of 1
  REFLECTED(ThursdayJackpotLotItem);
};

struct ThursdayJackpotLotsConfig {
  RiruzuraVozav::Base::JsonList<ThursdayJackpotLotItem> lotItems;

  /// Throws when no lot can come.
  const ThursdayJackpotLotItem& GetRandomLotItem() const;
  void RefuseFaults() const;
  REFLECTED(ThursdayJackpotLotsConfig);

 private:
  void RefuseWithoutChances() const;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
