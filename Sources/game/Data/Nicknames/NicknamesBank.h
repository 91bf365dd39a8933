// Names for new players and for bots.
#pragma once

#include <set>

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "engine/core/Map.h"

namespace Ortavia::Velodash {

enum class NicknameGender : int { Any = 0, Male = 1, Female = 2 };

struct CountryNicknames {
  std::string countryCode;
  std::vector<std::string> nicknames;
  REFLECTED(CountryNicknames);
};

class NicknamesBank final : public engine::Asset, public IJsonExportable {
 public:
  std::vector<std::string> adjectives, maleNames, femaleNames;
  std::vector<CountryNicknames> uniqueNicknames;
  bool addDigitsToGenerated = false;
  int generatedDigitsCount = 0;

  using Reserved = std::set<std::string>;
  /// "SwiftFox42". One that is reserved only when a hundred others were too; empty, and logged, without
  /// words.
  std::string GenerateNickname(NicknameGender gender, const Reserved& reserved = {}) const;
  /// Of that country, or of all when it has none; empty, and logged, when all are reserved.
  std::string GetRandomUniqueNickname(const std::string& countryCode, const Reserved& reserved = {}) const;

  const engine::TypeInfo& SerializedType() const override;
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

 protected:
  void OnLoaded() override { DropDoubles(); }

 private:
  void DropDoubles();  // of a country the first list counts
  REFLECTED(NicknamesBank);
};

namespace The {
engine::Ref<class NicknamesBank> NicknamesBank();
}

}  // namespace Ortavia::Velodash
