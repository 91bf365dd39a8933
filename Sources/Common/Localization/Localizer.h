// Texts in the player's language.
#pragma once

#include <string>

#include "Sources/Common/Localization/ELocaleLanguage.h"
#include "engine/core/Callback.h"
#include "engine/core/Map.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Localization {

class LocalizationDataConfig;
struct LocalizedStringData;

// What Localizer needs from a source of texts. Code that shows texts goes through Localizer, so
// another source can be put in with SetProvider.
class ILocalizationProvider {
 public:
  virtual engine::Event<>& OnLocalizationChanged() = 0;
  virtual ELocaleLanguage CurrentLanguage() const = 0;
  virtual bool HasLocalizationKey(std::string_view key) const = 0;
  /// Empty for an unknown key.
  virtual std::string GetLocalizedString(std::string_view key, std::string_view param0 = {},
                                         std::string_view param1 = {}) const = 0;
  virtual void ChangeLanguage(ELocaleLanguage language) = 0;

 protected:
  // Protected and not virtual: nobody can delete a provider through this interface, its lifetime
  // belongs to the object that implements it.
  ~ILocalizationProvider() = default;
};

/// A language without texts becomes English.
class DefaultLocalizationProvider final : public engine::Object, public ILocalizationProvider {
 public:
  // Loads the texts at once, so both references must be set. CurrentLanguage may be English
  // afterwards, whatever was asked for.
  DefaultLocalizationProvider(engine::Ref<LocalizationDataConfig> localizationData,
                              engine::Ref<RiruzuraVozav::Base::ILogger> logger, ELocaleLanguage language);

  engine::Event<>& OnLocalizationChanged() override { return onLocalizationChanged_; }
  ELocaleLanguage CurrentLanguage() const override { return currentLanguage_; }
  bool HasLocalizationKey(std::string_view key) const override { return Find(key) != nullptr; }
  std::string GetLocalizedString(std::string_view key, std::string_view param0,
                                 std::string_view param1) const override;
  // Does nothing for the language that is already current, so listeners aren't called then.
  void ChangeLanguage(ELocaleLanguage language) override;

 private:
  // Replaces the texts by those of currentLanguage_, which must be set before the call.
  void Load();
  // Null for an unknown key. The pointer goes into the map of texts, so it must not be kept across
  // a change of language.
  const std::string* Find(std::string_view key) const;

  engine::Event<> onLocalizationChanged_;
  const engine::Ref<LocalizationDataConfig> _localizationData;
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  engine::Map<std::string, std::string> _currentLocalizedStrings;
  // Load changes it to English when the wanted language has no texts.
  ELocaleLanguage currentLanguage_;
};

class Localizer {
 public:
  static bool IsReadyToLocalize();
  static void SetProvider(engine::Ref<ILocalizationProvider> localizationProvider);
  /// The default text for an unknown key. The parameters stand at {0} and {1}.
  static std::string Localize(std::string_view key, const std::string& defaultText,
                              std::string_view param0 = {}, std::string_view param1 = {});
  // Puts the value at the place with this number: id 0 and "7" turn "Level {0}" into "Level 7".
  static std::string TryReplaceParam(int id, const std::string& localizedText, std::string_view param);
  /// "Play now!" as "play_now".
  static std::string TextToLocalizationKey(std::string_view text);
};

}  // namespace Ortavia::Localization
