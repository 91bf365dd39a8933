/*
 * Closes from any of its buttons and then, if a screen is announced and no transition is running,
 * changes to that screen.
 */
#include "Sources/game/Screens/Popups/AnnouncePopupUI.h"

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

REFLECT(AnnouncePopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(closeBtns);
}

void AnnouncePopupUI::InitInternal() {
  UIPopupWindowBase::InitInternal();
  for (const auto& button : closeBtns) button->Clicked.Subscribe<&UIPopupWindowBase::Close>(this);
}

void AnnouncePopupUI::Hide() {
  // Another screen may be on its way already.
  const bool canGo = The::UIController()->ScreenTransitionState() == EScreenTransitionState::None;
  const engine::TypeInfo* screen = AnnouncedScreen();
  if (!canGo || !screen) return UIPopupWindowBase::Hide();
  auto parameters = engine::New<UIWindowParameters>();
  // The swap comes before the base Hide, so that the closing popup no longer holds Gone and the
  // next screen's parameters carry it on.
  if (WindowParameters()) std::swap(parameters->Gone, WindowParameters()->Gone);
  UIPopupWindowBase::Hide();
  The::UIController()->ChangeScreenUITo(*screen, parameters);
}

}  // namespace Ortavia::Velodash
