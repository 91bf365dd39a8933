// Gives a tire, a paint or a neon.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

class DefaultCustomizationRewardPopup : public UIPopupWindowBase {
 public:
  void Show(const engine::Ref<UIWindowParameters>&) override { NOT_BUILT; }
  REFLECTED(DefaultCustomizationRewardPopup);
};

}  // namespace Ortavia::Velodash
