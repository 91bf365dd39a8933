// The boosters that the player has.
#pragma once

#include <vector>

#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// The charges of the boosters. Who changes them needn't save: the profile hears of it.
struct BoostersChargesGameData {
  struct BoosterChargesAmountData {
    int chargesAmount = 0;
    EBoosterType m_BoosterType = EBoosterType::Shield;
    REFLECTED(BoosterChargesAmountData);
  };

  std::vector<BoosterChargesAmountData> boostersChargesAmountData;
  bool m_GotFreeNitroBooster = false;

  int GetBoosterChargesAmount(EBoosterType type) const;
  bool AddBoosterCharges(EBoosterType type, int amount, EBoosterUnlockCurrencySource source);
  bool SpendBoosterCharges(EBoosterType type, int amount);
  void SetBoosterCharges(EBoosterType type, int amount, EBoosterUnlockCurrencySource source);
  /// Only once in a player's life.
  void TakeFreeNitro(int amount);

 private:
  BoosterChargesAmountData& Charges(EBoosterType type);
  REFLECTED(BoostersChargesGameData);
};

}  // namespace Ortavia::Velodash
