// Between races: the way to the road and to everything else.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

namespace Ortavia::Velodash {

class StartScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    bool isStoreAvailable = false;
    engine::Action<> startGameButtonClicked;
  };

  engine::Ref<OnPointerDownEventResender> startGameButton;  // it answers when it is touched, not let go
  engine::Ref<UI::AnimatedButton> garageButton;

  bool UnloadWindowWhenHidden() const override { return false; }
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;

 protected:
  void InitInternal() override;

 private:
  void StartGameButtonClicked();
  void OpenGarage();
  REFLECTED(StartScreenUI);
};

}  // namespace Ortavia::Velodash
