/*
 * Holds the texts of the current language and looks them up by key, with a default text as the way
 * out. A provider copies one language from the config into its map, then refreshes the active
 * labels and tells its listeners. Localizer passes static calls on to one shared provider, so
 * SetProvider has to come first; until then Localize works with default texts.
 */
#include "Sources/Common/Localization/Localizer.h"

#include "Sources/Common/Localization/LocalizationDataConfig.h"
#include "Sources/Common/Localization/TextLocalizer.h"
#include "engine/core/Format.h"
#include "engine/core/Static.h"
#include "engine/core/Strings.h"
#include "engine/ui/Text.h"

using engine::NameOf, engine::Ref;

namespace Ortavia::Localization {

DefaultLocalizationProvider::DefaultLocalizationProvider(Ref<LocalizationDataConfig> localizationData,
                                                         Ref<RiruzuraVozav::Base::ILogger> logger,
                                                         ELocaleLanguage language)
    : _localizationData(std::move(localizationData)), _logger(std::move(logger)), currentLanguage_(language) {
  Load();
}

void DefaultLocalizationProvider::ChangeLanguage(ELocaleLanguage language) {
  if (language == currentLanguage_) return;
  currentLanguage_ = language;
  Load();
  // Raised after Load, so listeners already find the new texts.
  onLocalizationChanged_();
}

void DefaultLocalizationProvider::Load() {
  const std::vector<LocalizedStringData>* texts = _localizationData->TryGetLocalizedString(currentLanguage_);
  if (!texts && currentLanguage_ != ELocaleLanguage::English) {
    _logger->Warning("Can't find localization for " + NameOf(currentLanguage_) + " fallback to default " +
                     NameOf(ELocaleLanguage::English));
    // Loads again with English. That second Load can't come back here, because the test above
    // leaves English out, so the fallback ends after one step.
    ChangeLanguage(ELocaleLanguage::English);
    return;
  }
  // Cleared even when English has no texts: no key is known then, and Localize falls back to the
  // default texts.
  _currentLocalizedStrings.clear();
  if (!texts) {
    _logger->Error("Can't find localization for default " + NameOf(currentLanguage_) + " language!");
    return;
  }
  // Of two entries with the same key, the first stays.
  for (const LocalizedStringData& text : *texts)
    _currentLocalizedStrings.try_emplace(text.key, text.localizedString);
  // Indexed by the value of ELocaleLanguage: Chinese is 8 and gives "zh-cn". A new language needs
  // its code at the matching place.
  static const char* const codes[] = {"en", "ru", "de", "fr", "es", "it", "pt", "ja", "zh-cn", "ko", "uk"};
  engine::Text::SetLanguage(codes[int(currentLanguage_)]);
  TextComponentLocalizerBase::ForceUpdateAll();
  _logger->Print("Language set: " + NameOf(currentLanguage_));
}

const std::string* DefaultLocalizationProvider::Find(std::string_view key) const {
  return _currentLocalizedStrings.TryGet(key);
}

std::string DefaultLocalizationProvider::GetLocalizedString(std::string_view key, std::string_view param0,
                                                            std::string_view param1) const {
  const std::string* text = Find(key);
  if (!text) return {};
  return Localizer::TryReplaceParam(1, Localizer::TryReplaceParam(0, *text, param0), param1);
}

static engine::Static<Ref<ILocalizationProvider>> provider;

bool Localizer::IsReadyToLocalize() { return bool(*provider); }
void Localizer::SetProvider(Ref<ILocalizationProvider> localizationProvider) {
  *provider = std::move(localizationProvider);
}

std::string Localizer::Localize(std::string_view key, const std::string& defaultText, std::string_view param0,
                                std::string_view param1) {
  // Asks for the key first, because GetLocalizedString gives an empty text both for an unknown key
  // and for an empty translation.
  if (*provider && (*provider)->HasLocalizationKey(key)) {
    return (*provider)->GetLocalizedString(key, param0, param1);
  }
  return TryReplaceParam(1, TryReplaceParam(0, defaultText, param0), param1);
}

std::string Localizer::TryReplaceParam(int id, const std::string& localizedText, std::string_view param) {
  // Without a value the place stays in the text. LocalizedText relies on this: it localizes
  // without parameters and fills {0} later.
  if (param.empty()) return localizedText;
  return engine::Replace(localizedText, "{" + std::to_string(id) + "}", param);
}

std::string Localizer::TextToLocalizationKey(std::string_view text) {
  std::string key;
  for (char c : engine::Lower(engine::Trim(text))) {
    if (c == ' ') key += '_';
    // Other characters are dropped, letters outside a to z too, so "Level - 2" becomes "level__2".
    // A text with none of these gives an empty key.
    if ((c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '@') key += c;
  }
  return key;
}

}  // namespace Ortavia::Localization
