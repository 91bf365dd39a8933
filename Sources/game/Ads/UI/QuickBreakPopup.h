// Says that an ad comes, before it comes.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

/// Nobody can close it; it goes by itself.
class QuickBreakPopup final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    float HideDelay = 0;  // seconds of game time; the ad comes in the middle
  };
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }

 protected:
  engine::Ref<WindowMotion> WindowHidingBehaviour() override { return engine::New<InstantWindowMotion>(); }
  void OnWindowShown() override;

 private:
  engine::Task<> Run(float halfDelay);
  REFLECTED(QuickBreakPopup);
};

}  // namespace Ortavia::Velodash
