/*
 * Maps the data of a special offer to its serialized fields and answers when and whether the offer
 * may run. AfterRead() makes sure that both time configs exist, and the timing methods rely on
 * that. IsCanBeShownAgain() builds on TryGetReactivationTime(), while the availability conditions
 * are a separate question that the caller has to ask as well.
 */
#include "Sources/game/SpecialOffers/SpecialOfferConfig.h"

#include "packages/base/Runtime/Serialization/AssetReferenceConverter.h"

using RiruzuraVozav::Base::AssetReferenceConverter;
using RiruzuraVozav::Base::JsonListConverter;

namespace Ortavia::Velodash {

REFLECT(SpecialOfferConfig::SerializableData) {
  FIELD(type);
  FIELD(isEnabled);
  FIELD(isHiddenAlwaysAvailable);
  FIELD(showDurationConfig).InJson("show_duration_config").With(SpecialOfferShowDurationConfigConverter());
  FIELD(showAtStartup);
  FIELD(showAtStartupPriority);
  FIELD(productStoreName);
  for (const char* name : {"repeateCondition", "showAgainAfterBuyTimeInSeconds",
                           "showAgainAfterSkipTimeInSeconds", "showAgainSecondTimeAfterSkipTimeInSeconds"}) {
    // These names share the getter Former(), so they come out as 0 and have no member behind them.
    type.Property<&SerializableData::Former>(name);
  }
  FIELD(repeatDelayConfig).InJson("repeat_delay_config").With(SpecialOfferRepeatDelayConfigConverter());
  FIELD(offerButtonScreenSlots);
  FIELD(buttonDisplayPriority);
  FIELD(buttonAssetReference).With(AssetReferenceConverter());
  FIELD(showInStore);
  FIELD(storeItemSlot);
  FIELD(storeItemDisplayPriority);
  FIELD(storeItemAssetReference).With(AssetReferenceConverter());
  FIELD(startConditionsGroups).With(JsonListConverter());
  FIELD(stopConditions).With(JsonListConverter());
  FIELD(availabilityConditions).With(JsonListConverter());
  FIELD(rewards).With(JsonListConverter());
}
REFLECT(SpecialOfferConfig) {
  BASE(Asset);
  FIELD(m_ID);
  FIELD(data);
}

void SpecialOfferConfig::SerializableData::AfterRead() {
  // The timing methods dereference both configs without a check, so neither may stay null after a
  // read.
  if (!showDurationConfig) showDurationConfig = engine::New<ConstantSpecialOfferShowDurationConfig>();
  if (!repeatDelayConfig) repeatDelayConfig = engine::New<ConstantSpecialOfferRepeatDelayConfig>();
}

bool SpecialOfferConfig::IsNoAds() const {
  using enum ESpecialOfferType;
  return data.type == NoAds || data.type == NoAdsSmall || data.type == NoAdsSpecial;
}

std::optional<int64_t> SpecialOfferConfig::TryGetReactivationTime(int64_t lastSetEndTime, bool wasBought,
                                                                  int skipsCount) const {
  // The config takes skipsCount before wasBought, the reverse of this method. Swapped arguments
  // would still compile, as bool and int convert into each other.
  auto delay = data.repeatDelayConfig->TryGetReactivationDelayInSeconds(skipsCount, wasBought);
  // No delay means that the offer doesn't come back, and IsCanBeShownAgain() is then false at any
  // time.
  if (!delay) return {};
  return lastSetEndTime + *delay;
}
bool SpecialOfferConfig::IsCanBeShownAgain(int64_t unixTime, int64_t lastSetEndTime, bool wasBought,
                                           int skipsCount) const {
  const auto time = TryGetReactivationTime(lastSetEndTime, wasBought, skipsCount);
  // The moment itself counts: an end at 1000 with a delay of 3600 allows 4600, but not 4599.
  return time && unixTime >= *time;
}
bool SpecialOfferConfig::CheckOfferAvailabilityConditions() const {
  return std::ranges::all_of(data.availabilityConditions, [](const ConditionWrapper& wrapper) {
    // A wrapper without a condition counts as met, and so does an empty list.
    return !wrapper.condition || wrapper.condition->IsConditionMet();
  });
}

}  // namespace Ortavia::Velodash
