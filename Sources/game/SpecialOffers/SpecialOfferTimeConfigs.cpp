/*
 * Binds the JSON keys to the time configs and works out which time applies to a given run. The
 * name in the JSON picks the class through one of two converters. Phased durations and delays
 * share TryGetTimeInSeconds, while the condition-based delay first decides whether the offer
 * returns at all and then asks the config nested in it.
 */
#include "Sources/game/SpecialOffers/SpecialOfferTimeConfigs.h"

namespace json = engine::json;
using engine::TypeOf;

namespace Ortavia::Velodash {

REFLECT(PhaseTimeConfig) {
  FIELD(_repeatCount).InJson("repeat_count");
  FIELD(_timeInSeconds).InJson("time_in_seconds");
}
REFLECT(PhasicSpecialOfferTimeConfig) {
  FIELD(_phases).InJson("phases");
  FIELD(_isInfinityLastPhase).InJson("is_infinity_last_phase");
}
REFLECT(ConstantSpecialOfferShowDurationConfig) {
  INTERFACE(ISpecialOfferShowDurationConfig);
  FIELD(_timeInSeconds).InJson("time_in_seconds");
}
REFLECT(PhasicSpecialOfferShowDurationConfig) {
  INTERFACE(ISpecialOfferShowDurationConfig);
  FIELD(_timeConfig).InJson("time_config");
}
REFLECT(ConstantSpecialOfferRepeatDelayConfig) {
  INTERFACE(ISpecialOfferRepeatDelayConfig);
  FIELD(_timeInSeconds).InJson("time_in_seconds");
}
REFLECT(PhasicSpecialOfferRepeatDelayConfig) {
  INTERFACE(ISpecialOfferRepeatDelayConfig);
  FIELD(_timeConfig).InJson("time_config");
}
REFLECT(ConditionBasedSpecialOfferRepeatDelayConfig) {
  INTERFACE(ISpecialOfferRepeatDelayConfig);
  FIELD(_repeatCondition).InJson("repeat_condition");
  // The nested config is chosen by its own type name, so it may be any of the three kinds of
  // delay.
  FIELD(_repeatDelayConfig).InJson("repeat_config").With(SpecialOfferRepeatDelayConfigConverter());
}

// Built at the first call, so it is ready whenever another file asks for it. The type names are
// part of the data format: renaming one here breaks configs that use it.
const json::Converter& SpecialOfferShowDurationConfigConverter() {
  static const json::ByName converter("show duration config type",
                                      {{"Constant", &TypeOf<ConstantSpecialOfferShowDurationConfig>},
                                       {"Phasic", &TypeOf<PhasicSpecialOfferShowDurationConfig>}});
  return converter;
}
const json::Converter& SpecialOfferRepeatDelayConfigConverter() {
  static const json::ByName converter(
      "repeat delay config type", {{"Constant", &TypeOf<ConstantSpecialOfferRepeatDelayConfig>},
                                   {"Phasic", &TypeOf<PhasicSpecialOfferRepeatDelayConfig>},
                                   {"ConditionBased", &TypeOf<ConditionBasedSpecialOfferRepeatDelayConfig>}});
  return converter;
}

// Adds up the repeat counts until they pass the index. With phases of 2 runs at 3600 and 1 run at
// 86400, indexes 0 and 1 give 3600 and index 2 gives 86400. Index 3 gives 86400 again if the last
// phase is endless, otherwise none.
std::optional<int64_t> PhasicSpecialOfferTimeConfig::TryGetTimeInSeconds(int phaseIndex) const {
  int64_t runs = 0;
  for (const PhaseTimeConfig& phase : _phases) {
    runs += phase._repeatCount;
    if (phaseIndex < runs) return phase._timeInSeconds;
  }
  if (!_isInfinityLastPhase) return {};
  // An empty endless list gives 0 and not none, which as a delay means that the offer does come
  // again.
  return _phases.empty() ? 0 : _phases.back()._timeInSeconds;
}

std::optional<int64_t> ConditionBasedSpecialOfferRepeatDelayConfig::TryGetReactivationDelayInSeconds(
    int skipsCount, bool wasBought) const {
  using enum ESpecialOfferRepeatConditions;
  // One met condition is enough. With only WhenSkipped set, a purchase with skipsCount 0 gives
  // none, while skipsCount 2 passes the question on to the nested config.
  const bool comesAgain = (Has(_repeatCondition, WhenBought) && wasBought) ||
                          (Has(_repeatCondition, WhenSkipped) && skipsCount > 0);
  if (!comesAgain || !_repeatDelayConfig) return {};
  return _repeatDelayConfig->TryGetReactivationDelayInSeconds(skipsCount, wasBought);
}

}  // namespace Ortavia::Velodash
