#include "Sources/game/Data/Details/CarDetailsBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/core/Random.h"

namespace Ortavia::Velodash {

REFLECT(CarDetail::Data) {
  FIELD(detailName);
  FIELD(spec);
  FIELD(carType);
  FIELD(rarity);
  FIELD(value);
  FIELD(unlockSource);
  FIELD(costCurrency);
}
REFLECT(CarDetail) {
  BASE(Asset);
  FIELD(m_ID);
  FIELD(icon);
  FIELD(data);
}
REFLECT(CarDetailsBankJson) { FIELD(datas).Named("carDetails").With(JsonListConverter()); }
REFLECT(CarDetailsBank) {
  BASE(Asset);
  FIELD(items).Named("carDetails");
}

engine::Ref<CarDetail> CarDetailsBank::GetRandomCarDetailByRarity(ERarity rarity) const {
  std::vector<engine::Ref<CarDetail>> fitting;
  for (const engine::Ref<CarDetail>& detail : items) {
    if (detail->data.rarity == rarity) fitting.push_back(detail);
  }
  if (fitting.empty()) throw engine::RangeError("no car detail has this rarity");
  return engine::Random::Rules().Pick(fitting);
}

engine::Ref<CarDetailsBank> The::CarDetailsBank() { return BankOf<Velodash::CarDetailsBank>(); }

}  // namespace Ortavia::Velodash
