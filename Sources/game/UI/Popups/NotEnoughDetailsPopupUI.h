// Says that car details are short, and leads to the special levels, where they are won.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class NotEnoughDetailsPopupUI : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    bool isSpecialLevelsEnabled = true;
    engine::Action<> onGoToSpecialLevelsClicked;
  };
  std::vector<engine::Ref<UI::AnimatedButton>> specialLevelsBtns;
  std::vector<engine::Ref<engine::SceneObject>> specialLevelsModeObjs;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void GoToSpecialLevels();
  REFLECTED(NotEnoughDetailsPopupUI);
};

}  // namespace Ortavia::Velodash
