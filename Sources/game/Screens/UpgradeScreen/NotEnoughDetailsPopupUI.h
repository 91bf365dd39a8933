// Says that car details are short, and leads to the special levels, where they are won.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class NotEnoughDetailsPopupUI : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    bool isSpecialLevelsEnabled = true;
    engine::Action<> onGoToSpecialLevelsClicked;
  };
  std::vector<engine::Ref<engine::SceneObject>> specialLevelsModeObjs;
  void GoToSpecialLevels();

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  REFLECTED(NotEnoughDetailsPopupUI);
};

}  // namespace Ortavia::Velodash
