/*
 * Checks a currency code and gives a price both as it is and in the currency's smallest unit, with
 * lists for the currencies that don't have 100 of them.
 */
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/RevenueCalculator.h"

#include <algorithm>

#include "engine/core/Strings.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

/// How many of the smallest unit make one, by ISO 4217.
static double MinorUnits(std::string_view currency) {
  constexpr std::string_view E0[] = {"BIF", "CLP", "DJF", "GNF", "ISK", "JPY", "KMF", "KRW", "PYG",
                                     "RWF", "UGX", "VND", "VUV", "XAF", "XOF", "XPF", "UYI"};
  constexpr std::string_view E3[] = {"BHD", "IQD", "JOD", "KWD", "LYD", "OMR", "TND"};
  constexpr std::string_view E4[] = {"CLF", "UYW"};
  auto isIn = [&](const auto& codes) { return std::ranges::find(codes, currency) != std::end(codes); };
  return isIn(E0) ? 1 : isIn(E3) ? 1000 : isIn(E4) ? 10000 : 100;
}

std::optional<RevenueCalculator::Revenue> RevenueCalculator::TryCalculate(std::string_view isoCurrencyCode,
                                                                          double localizedPrice) {
  if (isoCurrencyCode.size() != 3 || IsBlank(isoCurrencyCode)) return {};
  // The lists hold capitals, so this must come before the lookup: "jpy" as it stands would count
  // 100 units, and 500 yen would become 50000.
  const std::string code = Upper(isoCurrencyCode);
  // Two doubles stand side by side, so their order must follow the struct: 1.5 KWD gives 1.5 and
  // then 1500.
  return Revenue{code, localizedPrice, localizedPrice * MinorUnits(code)};
}

}  // namespace RiruzuraVozav::AnalyticService
