// One button that leads on to the next level.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class GameOverScreenUI : public UIScreenWithoutWayBack {
 public:
  engine::Ref<UI::AnimatedButton> nextButton;

 protected:
  void InitInternal() override;

 private:
  void GoOn();
  REFLECTED(GameOverScreenUI);
};

}  // namespace Ortavia::Velodash
