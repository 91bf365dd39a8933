// A save from the cloud has taken the place of this device's: the game must start again.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

/// There is no way past it.
class CloudSaveDataDownloadedPopupUI : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    explicit Parameters(engine::Action<> restartAction) : RestartAction(std::move(restartAction)) {}
    engine::Action<> RestartAction;
  };

  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  void Restart();
  REFLECTED(CloudSaveDataDownloadedPopupUI);
};

}  // namespace Ortavia::Velodash
