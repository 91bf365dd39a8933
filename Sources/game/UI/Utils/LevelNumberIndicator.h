// Says which level comes next.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"

namespace Ortavia::Velodash {

// Puts a level number into a localized format, whose key and default text it hands to its
// localizer base. The number is kept in a field, so the text can be written anew without asking
// the profile again.
class LevelNumberIndicator : public Localization::TextComponentLocalizerBase {
 public:
  Localization::LocalizedText indicatorTextFormat{"level_number_indicator", "Level {0}"};
  engine::Ref<engine::Text> levelNumberLabel;
  bool snowLevelMinusOne = false;  // the last one instead

  std::string LocalizationKey() const override { return indicatorTextFormat.localizationKey; }
  std::string DefaultText() const override { return indicatorTextFormat.defaultText; }
  void RefreshTextComponentText() override;

 protected:
  void OnEnable() override;

 private:
  int levelNumber = 0;
  REFLECTED(LevelNumberIndicator);
};

}  // namespace Ortavia::Velodash
