// Tells once that there is something new, and leads to it.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

/// Who waits for the popup waits until the player leaves the screen, too.
class AnnouncePopupUI : public UIPopupWindowBase {
 public:
  std::vector<engine::Ref<UI::AnimatedButton>> closeBtns;
  void Hide() override;

 protected:
  void InitInternal() override;
  /// Null when the player can't go there now.
  virtual const engine::TypeInfo* AnnouncedScreen() const = 0;
  REFLECTED(AnnouncePopupUI);
};

}  // namespace Ortavia::Velodash
