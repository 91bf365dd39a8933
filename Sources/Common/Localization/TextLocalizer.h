// Labels that speak the player's language.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Format.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace Ortavia::Localization {

/// A key, and what is shown without a translation. Content may write the default text alone.
struct LocalizedText {
  std::string localizationKey;
  std::string defaultText;
  std::vector<std::string> colorTags;  // of {0}, {1}, ...: "#FFD23F"

  LocalizedText() = default;
  explicit LocalizedText(std::string defaultText) : defaultText(std::move(defaultText)) {}
  LocalizedText(std::string localizationKey, std::string defaultText)
      : localizationKey(std::move(localizationKey)), defaultText(std::move(defaultText)) {}

  std::string GetLocalizedText() const;
  operator std::string() const { return GetLocalizedText(); }
  /// With values at {0}, {1:F1} and so on. A translation whose places don't fit is shown as it is, and
  /// logged.
  std::string Formatted(const std::vector<engine::FormatValue>& arguments) const;

  REFLECTED(LocalizedText);
};

/// Refreshes its label when it appears and when the language changes.
class TextComponentLocalizerBase : public engine::Component {
 public:
  virtual std::string LocalizationKey() const = 0;
  virtual std::string DefaultText() const = 0;
  virtual void RefreshTextComponentText() = 0;

  static void ForceUpdateAll();

 protected:
  void OnEnable() override;
  void OnDisable() override;

  REFLECTED(TextComponentLocalizerBase);
};

/// Without a text of its own it translates what the label says in the template: "GARAGE" by the key "garage",
/// in capitals too. What code writes into such a label later stays as it is.
class TMProUITextLocalizer : public TextComponentLocalizerBase {
 public:
  std::string LocalizationKey() const override { return localizedText.localizationKey; }
  std::string DefaultText() const override { return localizedText.defaultText; }
  void RefreshTextComponentText() override;

  void SetLocalizedText(LocalizedText text);
  void SetTextFormatArguments(std::vector<engine::FormatValue> arguments);
  const engine::Ref<engine::Text>& TextComponent() const { return textComponent; }

 protected:
  void OnCreate() override;

 private:
  LocalizedText localizedText;
  engine::Ref<engine::Text> textComponent;  // none: that of its own object
  std::vector<engine::FormatValue> textFormatArguments;
  std::optional<std::string> shown_;  // for a text that is the label's own
  REFLECTED(TMProUITextLocalizer);
};

void SetLabel(engine::Text& label, std::string text);

/// Shows the name of an enumerator. A window derives one for its enumeration and says the texts.
template <class Enumeration>
class EnumLocalizationToTMProUITextBinder : public TextComponentLocalizerBase {
 public:
  engine::Ref<engine::Text> textComponent;
  Enumeration enumValue{};

  virtual LocalizedText TextOf(Enumeration value) const = 0;
  std::string LocalizationKey() const override { return TextOf(enumValue).localizationKey; }
  std::string DefaultText() const override { return TextOf(enumValue).defaultText; }
  void RefreshTextComponentText() override { SetLabel(*textComponent, TextOf(enumValue)); }
};

}  // namespace Ortavia::Localization
