// Prices as the collector wants them.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace RiruzuraVozav::AnalyticService {

struct RevenueCalculator {
  struct Revenue {
    std::string FixedCurrencyCode;  // "USD"
    double RevenueFloat;            // 1.99
    double Revenue;                 // 199.0: in the currency's smallest unit
  };
  /// None when that is no code of three letters.
  static std::optional<Revenue> TryCalculate(std::string_view isoCurrencyCode, double localizedPrice);
};

}  // namespace RiruzuraVozav::AnalyticService
