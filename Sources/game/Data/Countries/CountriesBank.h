// Countries and regions, as the player account shows them.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "engine/core/Map.h"

namespace Ortavia::Velodash {

/// A region has an entry too, with its own id.
struct CountryParameters {
  std::string ID;
  Localization::LocalizedText LocalizedName = Localization::LocalizedText("Unknown country");
  REFLECTED(CountryParameters);
};

struct RegionConfig {
  std::string ID;
  std::vector<std::string> CountryCodes;
  bool ContainsCountry(const std::string& countryCode) const;
  REFLECTED(RegionConfig);
};

// Capitals and small letters are the same in all ids.
class CountriesBank final : public engine::Asset, public IJsonExportable {
 public:
  std::vector<CountryParameters> countries;
  std::vector<RegionConfig> regions;

  /// Null, and logged, for an unknown one.
  const CountryParameters* GetCountry(const std::string& id) const;
  /// The region that a country belongs to, if there is one.
  const CountryParameters* GetCountryOrRegion(const std::string& id) const;

  const engine::TypeInfo& SerializedType() const override;
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

 private:
  const CountryParameters* Find(const std::string& id) const;
  REFLECTED(CountriesBank);
};

namespace The {
engine::Ref<class CountriesBank> CountriesBank();
}

}  // namespace Ortavia::Velodash
