// Where the player looks at cars and chooses what to drive.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

/// What all layouts of the garage share. The configs say which one is played.
class GarageScreenUI_B : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {};

  engine::Ref<UI::AnimatedButton> pitstopButton;

  bool UnloadWindowWhenHidden() const override { return false; }

 protected:
  void InitInternal() override;

 private:
  void OpenUpgradeScreen();
  REFLECTED(GarageScreenUI_B);
};

}  // namespace Ortavia::Velodash
