/*
 * Turns keys into finished label texts and keeps the labels on screen up to date. A LocalizedText
 * is translated, its places are wrapped in colour tags and then filled with values. Enabled
 * localizers stand in one shared list, which ForceUpdateAll walks after a change of language; one
 * that was disabled meanwhile catches up in OnEnable.
 */
#include "Sources/Common/Localization/TextLocalizer.h"

#include "Sources/Common/Localization/Localizer.h"
#include "engine/core/Static.h"
#include "engine/core/Strings.h"
#include "engine/ui/Text.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using namespace engine;

namespace Ortavia::Localization {

REFLECT(LocalizedText) {
  FIELD(localizationKey);
  FIELD(defaultText);
  FIELD(colorTags);
}
REFLECT(TextComponentLocalizerBase) { BASE(Component); }
REFLECT(TMProUITextLocalizer) {
  BASE(TextComponentLocalizerBase);
  FIELD(localizedText);
  FIELD(textComponent);
}

std::string LocalizedText::GetLocalizedText() const {
  std::string text =
      localizationKey.empty() ? defaultText : Localizer::Localize(localizationKey, defaultText);
  for (size_t i = 0; i < colorTags.size(); ++i) {
    if (colorTags[i].empty()) continue;
    std::string place = "{" + std::to_string(i) + "}";
    if (text.find(place) == text.npos) {
      RiruzuraVozav::Base::Log::Error("Can't find format key by index " + std::to_string(i) +
                                      " to use color tag");
      break;
    }
    // The place stays inside the tag for Formatted to fill: "{0}" becomes
    // "<color=#FFD23F>{0}</color>".
    text = Replace(text, place, "<color=" + colorTags[i] + ">" + place + "</color>");
  }
  return text;
}

std::string LocalizedText::Formatted(const std::vector<FormatValue>& arguments) const {
  std::string text = GetLocalizedText();
  // Without arguments the text skips Format, so braces in it are shown as they are.
  if (arguments.empty()) return text;
  try {
    return Format(text, arguments);
  } catch (const FormatError& error) {
    RiruzuraVozav::Base::Log::Error("\"" + text + "\" can't be filled: " + error.Message());
    return text;
  }
}

static Static<std::vector<Ref<TextComponentLocalizerBase>>> activeLocalizers;

void TextComponentLocalizerBase::OnEnable() {
  activeLocalizers->push_back(this);
  RefreshTextComponentText();
}
void TextComponentLocalizerBase::OnDisable() { std::erase(*activeLocalizers, this); }
void TextComponentLocalizerBase::ForceUpdateAll() {
  // Walks a copy, because a refresh that enables or disables a localizer changes the list and
  // would break the loop.
  for (const auto& localizer : std::vector(*activeLocalizers)) {
    try {
      localizer->RefreshTextComponentText();
    } catch (...) {  // one broken label must not leave all others in the old language
      LogException(std::current_exception());
    }
  }
}

void SetLabel(Text& label, std::string text) { label.text = std::move(text); }

void TMProUITextLocalizer::OnCreate() {
  // With a key or default text from content, shown_ stays empty, and refreshes then overwrite the
  // label whatever it says.
  if (!localizedText.localizationKey.empty() || !localizedText.defaultText.empty()) return;
  if (!textComponent) textComponent = Get<Text>();
  shown_ = textComponent->text;
  localizedText = LocalizedText(Localizer::TextToLocalizationKey(*shown_), *shown_);
}
void TMProUITextLocalizer::RefreshTextComponentText() {
  if (!textComponent) textComponent = Get<Text>();
  // The label no longer says what was last put there, so other code has written to it and its text
  // is kept.
  if (shown_ && *shown_ != textComponent->text) return;
  std::string text = localizedText.Formatted(textFormatArguments);
  if (shown_) {
    // A default in capitals asks for capitals: for "GARAGE", a translation "Werkstatt" is shown as
    // "WERKSTATT". A default without letters, such as "100", counts as capitals too.
    if (localizedText.defaultText == Upper(localizedText.defaultText)) text = Upper(text);
    // Remembered in its final form, or the next refresh would take it for a foreign text and stop.
    shown_ = text;
  }
  SetLabel(*textComponent, std::move(text));
}
void TMProUITextLocalizer::SetLocalizedText(LocalizedText text) {
  localizedText = std::move(text);
  // Must come before the refresh: the new text replaces even what other code wrote, and capitals
  // are no longer forced.
  shown_.reset();
  RefreshTextComponentText();
}
void TMProUITextLocalizer::SetTextFormatArguments(std::vector<FormatValue> arguments) {
  textFormatArguments = std::move(arguments);
  RefreshTextComponentText();
}

}  // namespace Ortavia::Localization
