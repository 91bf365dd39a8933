// Tells once that there are special levels, and leads to them.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class SpecialLevelsAnnouncePopupUI : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {};
  std::vector<engine::Ref<UI::AnimatedButton>> closeBtns;
  /// Its OnHidden follows when the player leaves the special levels, too.
  void Hide() override;

 protected:
  void InitInternal() override;
  REFLECTED(SpecialLevelsAnnouncePopupUI);
};

}  // namespace Ortavia::Velodash
