// A popup that whoever shows it can reach.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class ReachablePopup : public UIPopupWindowBase {
 public:
  /// For one showing.
  struct Parameters : UIWindowParameters {
    engine::Ref<UIPopupWindowBase> Popup;  // set when it is about to show
  };

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnDestroy() override;
  REFLECTED(ReachablePopup);
};

}  // namespace Ortavia::Velodash
