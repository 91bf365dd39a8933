/*
 * Describes the text assets to reflection and gathers the texts by language. Once the config is
 * loaded, the texts of its language files are appended to the list stored in the config itself,
 * and lookups then search that one list. A device language is turned into one of the game's by its
 * enumerator name.
 */
#include "Sources/Common/Localization/LocalizationDataConfig.h"

#include "engine/reflection/Type.h"

namespace Ortavia::Localization {

REFLECT(LocalizedStringData) {
  FIELD(key);
  FIELD(localizedString);
}
REFLECT(LanguageLocalizationData) {
  FIELD(language);
  FIELD(localizedStringsData);
}
REFLECT(LanguageTexts) {
  BASE(Asset);
  FIELD(language);
  FIELD(texts);
}
REFLECT(LocalizationDataConfig) {
  BASE(Asset);
  FIELD(localizedStringsData);
  FIELD(files);
}

void LocalizationDataConfig::OnLoaded() {
  for (const engine::Ref<LanguageTexts>& file : files) {
    if (!file) continue;  // reported already; whoever wants that language gets English
    LanguageLocalizationData& language = localizedStringsData.emplace_back();
    language.language = file->language;
    for (const auto& [key, text] : file->texts) language.localizedStringsData.push_back({key, text});
  }
}

const std::vector<LocalizedStringData>* LocalizationDataConfig::TryGetLocalizedString(
    ELocaleLanguage language) const {
  // The first entry of a language wins, so one stored in the config hides a file for the same
  // language. The pointer given out goes into the list and holds until that list changes.
  auto found = std::ranges::find(localizedStringsData, language, &LanguageLocalizationData::language);
  return found == localizedStringsData.end() ? nullptr : &found->localizedStringsData;
}

ELocaleLanguage LocaleLanguageExtensions::ToLocaleLanguage(std::string_view systemLanguage) {
  if (systemLanguage.starts_with("Chinese")) return ELocaleLanguage::Chinese;  // simplified and traditional
  // An unknown name becomes 0, which is English.
  return ELocaleLanguage(engine::TypeOf<ELocaleLanguage>().EnumeratorValue(systemLanguage).value_or(0));
}

}  // namespace Ortavia::Localization
