/*
 * Connects the two buttons of the request popup to the actions its opener passed in the window
 * parameters. Both clicks go through Answer, which runs the chosen action and then hides the
 * window.
 */
#include "Sources/game/SoftNotifications/UI/SoftNotificationRequestPopupUI.h"

#include "engine/host/Input.h"

namespace Ortavia::Velodash {

using Base = SoftNotificationRequestPopupUIBase;

REFLECT(SoftNotificationRequestPopupUIBase) {
  BASE(UIPopupWindowBase);
  FIELD(_allowButton);
  FIELD(_skipButton);
}
REFLECT(SoftNotificationRequestStartScreenPopupUI) { BASE(SoftNotificationRequestPopupUIBase); }
REFLECT(SoftNotificationsRequestPopupUI) { BASE(SoftNotificationRequestPopupUIBase); }

std::string Base::TriggerName() const {
  auto parameters = engine::As<Parameters>(WindowParameters());
  // Parameters that are missing or of another type give an empty name.
  return parameters ? parameters->TriggerName : "";
}

void Base::InitInternal() {
  UIPopupWindowBase::InitInternal();
  _allowButton->Clicked.Subscribe<&Base::OnAllowClicked>(this);
  _skipButton->Clicked.Subscribe<&Base::OnSkipClicked>(this);
}
void Base::Answer(engine::Action<> Parameters::* action) {
  // The member pointer picks AllowAction or SkipAction; without matching parameters no action
  // runs, but the popup still closes.
  if (auto parameters = engine::As<Parameters>(WindowParameters())) ((*parameters).*action)();
  Hide();
}

void SoftNotificationsRequestPopupUI::OnUpdate() {
  // The back key closes the popup without running either action, so it counts neither as allow nor
  // as skip.
  if (IsShown() && engine::Input::WentDown(engine::Key::Back)) Hide();
}

}  // namespace Ortavia::Velodash
