// How the ladder works.
#pragma once

#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class UILeaderboardsTutorialPopup : public UITweenedPopupWindowBase {
  REFLECTED(UILeaderboardsTutorialPopup);
};

/// Shows it by itself, and then the ladder.
class ViewExecutorLeaderboardsTutorial final : public engine::Object, public IViewExecutor {
 public:
  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;
  bool HasToExplain() const override;
  void RegisterView();
};

}  // namespace Ortavia::Velodash
