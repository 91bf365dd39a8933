// A save from the cloud is to take the place of this device's: the game must start again.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

/// There is no way past it, but for who has completed levels on this device: he may go on with them.
class CloudSaveDataDownloadedPopupUI : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    explicit Parameters(engine::Action<> restartAction) : RestartAction(std::move(restartAction)) {}
    engine::Action<> RestartAction;
  };

  engine::Ref<engine::SceneObject> buttonClose;

  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override;
  void Restart();

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  REFLECTED(CloudSaveDataDownloadedPopupUI);
};

}  // namespace Ortavia::Velodash
