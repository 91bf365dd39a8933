// Labels that content fills.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/core/Format.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

/// A text that content wrote, with its values; or the plain one when it can't be filled, which is logged.
std::string FormatOr(const std::string& plain, std::string_view text,
                     std::span<const engine::FormatValue> values);
template <class... Values>
std::string FormatOr(const std::string& plain, std::string_view text, const Values&... values) {
  const engine::FormatValue all[]{values...};
  return FormatOr(plain, text, std::span<const engine::FormatValue>(all));
}

/// Writes the same on all of them.
void SetTexts(const std::vector<engine::Ref<engine::Text>>& labels, const std::string& text);

/// Knows its format, so that code only has the numbers.
class FormattedLabel : public engine::Component {
 public:
  std::string labelTextFormat = "{0}";
  engine::Ref<engine::Text> labelTextComponent;  // none: that of its own object
  void SetLabelTextArgs(const std::vector<engine::FormatValue>& args);

  REFLECTED(FormattedLabel);
};

/// Shows another picture with other words each time, as the loading screen does.
class ImageAndTextRandomizer : public engine::Component {
 public:
  struct Data {
    engine::Ref<engine::Sprite> image;
    Localization::LocalizedText text1, text2;
    std::vector<uint8_t> assetFlags;
    REFLECTED(Data);
  };
  engine::Ref<engine::Image> image;
  engine::Ref<Localization::TMProUITextLocalizer> text1, text2;  // the second may be unset
  std::vector<engine::Ref<engine::SceneObject>> assets;          // each is seen where its flag is set
  std::vector<Data> data;

 protected:
  void OnStart() override;
  REFLECTED(ImageAndTextRandomizer);
};

class CarTypeEnumLocalizationToTMProUITextBinder
    : public Localization::EnumLocalizationToTMProUITextBinder<ECarType> {
 public:
  Localization::LocalizedText TextOf(ECarType value) const override;
  REFLECTED(CarTypeEnumLocalizationToTMProUITextBinder);
};
class SpecEnumLocalizationToTMProUITextBinder
    : public Localization::EnumLocalizationToTMProUITextBinder<ESpec> {
 public:
  Localization::LocalizedText TextOf(ESpec value) const override;
  REFLECTED(SpecEnumLocalizationToTMProUITextBinder);
};

}  // namespace Ortavia::Velodash
