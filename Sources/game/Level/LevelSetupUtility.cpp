#include "Sources/game/Level/LevelSetupUtility.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/FirstScene/FirstScene.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/ViewTriggers/ViewTriggerService.h"
#include "Sources/game/Windows/UIController.h"
#include "Sources/game/Windows/WindowHelpers.h"

namespace Ortavia::Velodash {

void LevelSetupUtility::PerformInitialSetup() {
  _viewTriggerHandler =
      engine::New<ViewTriggerHandler>(The::ViewTriggerService(), The::ViewPriorityParameters());
  The::EventManager()->LevelTransitionStarting();
  FirstScene::Show();
  The::EventManager()->LevelTransitionStarted();
  SetupLevelAfterLoad();
  constexpr float DelayAfterResourcesUnload = 0.15f;  // seconds
  CallActionDelayed(EUpdateLayer::Common, engine::Bind<&LevelSetupUtility::OnCompleted>(this),
                    DelayAfterResourcesUnload);
}

void LevelSetupUtility::SetupLevelAfterLoad() {
  The::UIController()->ShowStartScreenUI();
  isInitialLevelSetupCompleted_ = true;
}

void LevelSetupUtility::OnCompleted() {
  The::EventManager()->LevelTransitionCompleted();
  const engine::Ref<LevelTransitionWindowUI>& window = LevelTransitionWindowUI::Current();
  if (window && !window->IsHidingOrHidden()) window->Hide();
}

void LevelSetupUtility::StartupLevel() {
  _viewTriggerHandler->TryStartRace({this, [](bool mayStart) {
                                       if (!mayStart) return;
                                       The::UIController()->HideCurrentScreenUI();
                                       FirstScene::Ride();
                                     }});
}

}  // namespace Ortavia::Velodash
