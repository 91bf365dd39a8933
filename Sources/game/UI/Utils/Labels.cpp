/*
 * Fills labels with content that comes from data: formatted values, a random picture with its
 * words, and localized names of enum values. FormatOr is the common way to fill a format, so that
 * a broken one costs a log entry and not the screen. The two binders only choose a key and a
 * default text.
 */
#include "Sources/game/UI/Utils/Labels.h"

#include "Sources/Common/Localization/Localizer.h"
#include "engine/core/Random.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(FormattedLabel) {
  BASE(Component);
  FIELD(labelTextFormat);
  FIELD(labelTextComponent);
}
REFLECT(ImageAndTextRandomizer::Data) {
  FIELD(image);
  FIELD(text1);
  FIELD(text2);
  FIELD(assetFlags);
}
REFLECT(ImageAndTextRandomizer) {
  BASE(Component);
  FIELD(image);
  FIELD(text1);
  FIELD(text2);
  FIELD(assets);
  FIELD(data);
}
REFLECT(CarTypeEnumLocalizationToTMProUITextBinder) {
  BASE(TextComponentLocalizerBase);
  FIELD(textComponent);
  FIELD(enumValue);
}
REFLECT(SpecEnumLocalizationToTMProUITextBinder) {
  BASE(TextComponentLocalizerBase);
  FIELD(textComponent);
  FIELD(enumValue);
}

std::string FormatOr(const std::string& plain, std::string_view text, std::span<const FormatValue> values) {
  // Only FormatError is caught here; other exceptions go on to the caller.
  try {
    return Format(text, values);
  } catch (const FormatError& error) {
    LogError("\"" + std::string(text) + "\" can't be filled: " + error.Message());
    return plain;
  }
}

void SetTexts(const std::vector<Ref<Text>>& labels, const std::string& text) {
  for (const Ref<Text>& label : labels) label->SetValue(text);
}

void FormattedLabel::SetLabelTextArgs(const std::vector<FormatValue>& args) {
  // Looked up on the first call and then kept.
  if (!labelTextComponent) labelTextComponent = Get<Text>();
  // If the format fails, the first value alone is shown: the arguments 3 and 5 leave "3", and no
  // arguments leave an empty label.
  labelTextComponent->SetValue(FormatOr(args.empty() ? "" : args.front().ToText(), labelTextFormat,
                                        std::span<const FormatValue>(args)));
}

void ImageAndTextRandomizer::OnStart() {
  // One pick supplies everything, so picture, words and objects belong together.
  const Data& picked = Random::Effects().Pick(data);
  image->sprite = picked.image;
  image->SetEnabled(true);
  text1->SetLocalizedText(picked.text1);
  if (text2) text2->SetLocalizedText(picked.text2);
  // Flags go by position in assets. An entry with fewer flags than there are assets makes at()
  // throw std::out_of_range; surplus flags are ignored.
  for (size_t i = 0; i < assets.size(); ++i) assets[i]->SetActive(picked.assetFlags.at(i));
}

Localization::LocalizedText CarTypeEnumLocalizationToTMProUITextBinder::TextOf(ECarType value) const {
  // The enum's name serves twice: turned into a key, and as it is for the default text.
  const std::string name = NameOf(value);
  return {Localization::Localizer::TextToLocalizationKey(name), name};
}
Localization::LocalizedText SpecEnumLocalizationToTMProUITextBinder::TextOf(ESpec value) const {
  // These keys differ from the enum's names, so they are written out here.
  switch (value) {
    case ESpec::Handling:
      return {"grip", "Grip"};
    case ESpec::TopSpeed:
      return {"speed", "Speed"};
    case ESpec::Acceleration:
      return {"boost", "Boost"};
  }
  return {};
}

}  // namespace Ortavia::Velodash
