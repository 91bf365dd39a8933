/*
 * Describes the car details and their bank, and keeps drawing by rarity possible. A draw collects
 * the details of the wanted rarity and picks one of them. An import first works out which rarities
 * would remain, and only then lets the base class change the items.
 */
#include "Sources/game/Data/Details/CarDetailsBank.h"

#include <set>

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

// Filters by the data as it is now, so a detail whose rarity was changed by an import is drawn
// under its new one.
engine::Ref<CarDetail> CarDetailsBank::GetRandomCarDetailByRarity(ERarity rarity) const {
  std::vector<engine::Ref<CarDetail>> fitting;
  for (const engine::Ref<CarDetail>& detail : items) {
    if (detail->data.rarity == rarity) fitting.push_back(detail);
  }
  // Checked before the pick, which needs at least one candidate.
  if (fitting.empty()) throw engine::RangeError("no car detail has this rarity");
  return engine::Random::Rules().Pick(fitting);
}

// The check runs on the outcome of the import, not on the text alone. If a rarity would vanish, it
// throws before an item has been touched.
void CarDetailsBank::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                    EJsonType jsonType) {
  const auto patches = ImportedRecord<CarDetailsBankJson>(json, settings, jsonType).datas;
  std::set<ERarity> rarities;
  for (size_t i = 0; i < items.size(); ++i) {
    // The length is tested first, as the text may hold fewer entries than the bank. Surplus
    // entries are ignored, just as PatchByPlace ignores them.
    const bool isPatched = i < patches.size() && patches[i];
    rarities.insert(isPatched ? patches[i]->rarity : items[i]->data.rarity);
  }
  // Say the bank holds a common, a rare and a legendary detail, and the text makes the second one
  // common. The set is then Common and Legendary, so Rare is missing and the import is refused.
  for (ERarity rarity : {ERarity::Common, ERarity::Rare, ERarity::Legendary}) {
    if (!rarities.contains(rarity))
      throw engine::json::Error("no car detail would be " + std::string(engine::NameOf(rarity)));
  }
  ItemBank::ImportFromJson(json, settings, jsonType);
}

engine::Ref<CarDetailsBank> The::CarDetailsBank() { return BankOf<Velodash::CarDetailsBank>(); }

}  // namespace Ortavia::Velodash
