// In place of the start screen while a special level waits.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class OnPointerDownEventResender;

class SpecialLevelStartScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    engine::Action<> startGameButtonClicked, backButtonClicked;
  };
  engine::Ref<OnPointerDownEventResender> startGameButton;  // it answers when it is touched, not let go
  engine::Ref<UI::AnimatedButton> backButton;
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;

 protected:
  void InitInternal() override;

 private:
  void OnStartClicked();
  void OnBackClicked();
  REFLECTED(SpecialLevelStartScreenUI);
};

}  // namespace Ortavia::Velodash
