/*
 * Looks up countries and regions by id and replaces both lists from JSON. A region's display entry
 * lives in the countries list under the region's id, so each region lookup ends in Find over that
 * list. Results are pointers into the countries vector; an import replaces its contents, so
 * callers should not keep them across one.
 */
#include "Sources/game/Data/Countries/CountriesBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/core/Strings.h"

namespace Ortavia::Velodash {

REFLECT(CountryParameters) {
  FIELD(ID);
  FIELD(LocalizedName);
}
REFLECT(RegionConfig) {
  FIELD(ID);
  FIELD(CountryCodes);
}
REFLECT(CountriesBank) {
  BASE(Asset);
  FIELD(countries);
  FIELD(regions);
}

namespace {
struct CountriesBankJson {
  JsonList<CountryParameters> countries;
  JsonList<RegionConfig> regions;
};
}  // namespace
REFLECT_PUBLIC(CountriesBankJson) {
  FIELD(countries).With(JsonListConverter());
  FIELD(regions).With(JsonListConverter());
}

static bool IsSame(const std::string& a, const std::string& b) {
  // Lowers both sides, so neither the stored ids nor the caller's need a fixed case.
  return engine::Lower(a) == engine::Lower(b);
}

bool RegionConfig::ContainsCountry(const std::string& countryCode) const {
  // An empty code belongs to no region, even if a list holds an empty entry.
  return !countryCode.empty() && std::ranges::any_of(CountryCodes, [&](const std::string& code) {
    return IsSame(code, countryCode);
  });
}

// Stays silent on a miss, which lets the region search try an entry without logging an error.
const CountryParameters* CountriesBank::Find(const std::string& id) const {
  for (const CountryParameters& country : countries) {
    if (IsSame(country.ID, id)) return &country;
  }
  return nullptr;
}
const CountryParameters* CountriesBank::GetCountry(const std::string& id) const {
  const CountryParameters* country = Find(id);
  if (!country) engine::LogError("Can't find Country with ID: " + id);
  return country;
}

const CountryParameters* CountriesBank::GetCountryOrRegion(const std::string& id) const {
  if (id.empty()) {
    engine::LogError("GetCountryOrRegion: id is null or empty");
    return nullptr;
  }
  // Region ids go first, so a region asked for by its own id returns its own entry. A region
  // without an entry is passed over.
  for (const RegionConfig& region : regions) {
    const CountryParameters* entry = IsSame(region.ID, id) ? Find(region.ID) : nullptr;
    if (entry) return entry;
  }
  // Logs an unknown id, and the search ends there: a code listed in a region still needs a country
  // entry of its own.
  const CountryParameters* country = GetCountry(id);
  if (!country) return nullptr;
  // If region "EU" lists "DE", then "de" returns the entry with id "EU". The first region with
  // both the code and an entry wins; failing that, the country itself is returned.
  for (const RegionConfig& region : regions) {
    const CountryParameters* entry = region.ContainsCountry(id) ? Find(region.ID) : nullptr;
    if (entry) return entry;
  }
  return country;
}

// Defined here because CountriesBankJson is visible only in this source.
const engine::TypeInfo& CountriesBank::SerializedType() const { return engine::TypeOf<CountriesBankJson>(); }
std::string CountriesBank::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                        EJsonType jsonType) const {
  return *JsonExtensions::SerializeToJson(CountriesBankJson{JsonList(countries), JsonList(regions)},
                                          prettyPrint, settings, jsonType, true);
}
void CountriesBank::ImportFromJson(const std::string& text, const engine::json::Settings& settings,
                                   EJsonType jsonType) {
  auto json = ImportedRecord<CountriesBankJson>(text, settings, jsonType);
  // Both lists are replaced whole, not patched by place, and only once parsing has returned.
  countries = json.countries.data;
  regions = json.regions.data;
}

engine::Ref<CountriesBank> The::CountriesBank() { return BankOf<Velodash::CountriesBank>(); }

}  // namespace Ortavia::Velodash
