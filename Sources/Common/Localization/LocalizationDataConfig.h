// All texts of the game in all its languages.
#pragma once

#include <string>
#include <vector>

#include "Sources/Common/Localization/ELocaleLanguage.h"
#include "engine/assets/Asset.h"
#include "engine/core/Map.h"

namespace Ortavia::Localization {

struct LocalizedStringData {
  std::string key, localizedString;
  REFLECTED(LocalizedStringData);
};

struct LanguageLocalizationData {
  ELocaleLanguage language = ELocaleLanguage::English;
  std::vector<LocalizedStringData> localizedStringsData;
  REFLECTED(LanguageLocalizationData);
};

/// One file of texts by key, for people to edit: content/Texts/English.json.
class LanguageTexts final : public engine::Asset {
 public:
  ELocaleLanguage language = ELocaleLanguage::English;
  engine::Map<std::string, std::string> texts;
  REFLECTED(LanguageTexts);
};

class LocalizationDataConfig : public engine::Asset {
 public:
  std::vector<LanguageLocalizationData> localizedStringsData;

  /// Null for a language that isn't there.
  const std::vector<LocalizedStringData>* TryGetLocalizedString(ELocaleLanguage language) const;

 protected:
  void OnLoaded() override;

 private:
  std::vector<engine::Ref<LanguageTexts>> files;
  REFLECTED(LocalizationDataConfig);
};

}  // namespace Ortavia::Localization
