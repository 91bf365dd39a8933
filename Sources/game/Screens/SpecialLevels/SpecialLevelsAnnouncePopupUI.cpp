#include "Sources/game/Screens/SpecialLevels/SpecialLevelsAnnouncePopupUI.h"

#include "Sources/game/Screens/SpecialLevels/SpecialLevelsScreenUI.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelsAnnouncePopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(closeBtns);
}

void SpecialLevelsAnnouncePopupUI::InitInternal() {
  UIPopupWindowBase::InitInternal();
  for (const auto& button : closeBtns) button->Clicked.Subscribe<&UIPopupWindowBase::Close>(this);
}

void SpecialLevelsAnnouncePopupUI::Hide() {
  // Another screen may be on its way already.
  const bool canGo = The::UIController()->ScreenTransitionState() == EScreenTransitionState::None;
  if (!canGo || !SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked())
    return UIPopupWindowBase::Hide();
  auto parameters = engine::New<SpecialLevelsScreenUI::Parameters>();
  // Who waits for the popup waits for the screen.
  if (WindowParameters()) std::swap(parameters->Gone, WindowParameters()->Gone);
  UIPopupWindowBase::Hide();
  The::UIController()->ChangeScreenUITo<SpecialLevelsScreenUI>(parameters);
}

}  // namespace Ortavia::Velodash
