/*
 * Tries to save the preferences again and again, shows a popup when that fails and hides it when
 * it works. The popup chooses its message by whether the preferences could be read.
 */
#include "Sources/game/Screens/Popups/NotSavedPopupUI.h"

#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"

using engine::Preferences;
using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(NotSavedPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(notSaved);
  FIELD(notRead);
}
REFLECT(SavesWatcher) {
  BASE(Component);
  FIELD(secondsBetweenTries);
}

void NotSavedPopupUI::InitInternal() {
  UIPopupWindowBase::InitInternal();
  notSaved->SetActive(Preferences::AreRead());
  notRead->SetActive(!Preferences::AreRead());
}

engine::Task<> SavesWatcher::Watch() {
  using enum EPopupShowingContexts;
  // The wait is the loop's step, so the first save is tried at once.
  for (bool isTold = false;; co_await engine::Delay(secondsBetweenTries, engine::TimeFlow::Real, Life())) {
    const bool isSaved = Preferences::Save();
    Ref<UIController> ui = The::UIController();
    if (isSaved) {
      Ref<NotSavedPopupUI> card = ui->GetLoadedScreen<NotSavedPopupUI>();
      if (card && !card->IsHidingOrHidden()) card->Hide();
      isTold = false;
    } else if (!isTold && ui->IsInPopupShowingContext(StartScreen | Garage | CarUpgradeScreen)) {
      ui->ShowPopupInCurrentContext<NotSavedPopupUI>();
      // Set only once the popup was requested. A failure outside the three contexts is thus told
      // later, when one of them is reached.
      isTold = true;
    }
  }
}

}  // namespace Ortavia::Velodash
