// Where the season's own picture of a currency is found.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEventConfigData.h"
#include "Sources/game/UI/Utils/CurrencyIconLocators.h"

namespace Ortavia::Velodash::MonthlyEvent {

class SeasonCurrencyIconLocator final : public SerializableCurrencyIconLocatorBase {
 public:
  MonthlyEventSeasonSkin::SlotType slotType = MonthlyEventSeasonSkin::SlotType::CurrencyIcon;
  ECurrencyType currencyType = ECurrencyType::MonthlyEventCurrency;

  ECurrencyType GetCurrencyType() const override { return currencyType; }
  /// Neither is set without a season.
  CurrencyIconReference GetIconReference() const override;
  REFLECTED(SeasonCurrencyIconLocator);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
