// Presents a new car.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/scene/Calls.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash {

class CarSpecValuePanel;
class RenderSceneLoader;

/// Shown by UIHelper::ShowCarUnlockScreen.
class CarUnlockScreenUI : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    int CarId = 0;
    bool NeedToLoadCar = true;  // else only its name and what it can do are seen
    engine::Action<> OnWindowStartHiding, onWindowHidden;
  };

  engine::Ref<RenderSceneLoader> renderLoader;
  engine::Ref<engine::Text> carTxt;
  engine::Ref<CarSpecValuePanel> specPanel;
  engine::Calls onShown;

  void Hide() override;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;
  void OnWindowHidden() override;

 private:
  engine::Ref<Parameters> Own() const { return engine::As<Parameters>(WindowParameters()); }
  void PrepareCar();
  REFLECTED(CarUnlockScreenUI);
};

/// The same for garages that sell cars.
class CarUnlockScreenUI_B : public CarUnlockScreenUI {
  REFLECTED(CarUnlockScreenUI_B);
};

}  // namespace Ortavia::Velodash
