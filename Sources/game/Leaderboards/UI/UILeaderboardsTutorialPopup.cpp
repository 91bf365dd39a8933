/*
 * Shows the ladder's explanation when the view triggers ask for it and opens the ladder behind it.
 * RegisterView() enters the executor under the popup's type.
 */
#include "Sources/game/Leaderboards/UI/UILeaderboardsTutorialPopup.h"

#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardScreen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

REFLECT(UILeaderboardsTutorialPopup) { BASE(UITweenedPopupWindowBase); }

using Executor = ViewExecutorLeaderboardsTutorial;

const engine::TypeInfo& Executor::GetViewType() const {
  return engine::TypeOf<UILeaderboardsTutorialPopup>();
}
bool Executor::HasToExplain() const { return The::LeaderboardsParameters()->IsFeatureEnabled(); }
engine::Task<bool> Executor::ExecuteView() {
  // The feature is checked again here, so a direct call shows nothing while it is off.
  if (!HasToExplain()) co_return false;
  const auto parameters = engine::New<UIWindowParameters>();
  The::UIController()->ShowPopupInCurrentContext<UILeaderboardsTutorialPopup>(parameters);
  // The wait lasts until the popup is gone. False leaves the ladder closed, and the caller gets
  // the same answer.
  const bool isSeen = co_await parameters->Gone;
  if (isSeen) UILeaderboardScreen::Open();
  co_return isSeen;
}
void Executor::RegisterView() {
  The::ViewTriggerService()->RegisterView(GetViewType(), engine::Ref<IViewExecutor>(this));
}

}  // namespace Ortavia::Velodash
