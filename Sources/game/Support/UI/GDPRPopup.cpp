/*
 * Connects the buttons of a privacy popup with the callbacks that its parameters carry. Handlers
 * look the parameters up at the time of the click, so the subscriptions needn't know them
 * beforehand. Hiding the popup, by whatever way, ends in OnFinished.
 */
#include "Sources/game/Support/UI/GDPRPopup.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(GDPRPopup) {
  BASE(UIPopupWindowBase);
  FIELD(closeButtons);
  FIELD(termsOfUseButton);
  FIELD(privacyPolicyButton);
  FIELD(consentManagementButton);
  FIELD(cancelButton);
}

void GDPRPopup::InitInternal() {
  UIPopupWindowBase::InitInternal();
  // Closing counts as agreeing; the buttons below only call back and leave the popup open.
  for (const auto& button : closeButtons) button->Clicked.Subscribe<&GDPRPopup::Agree>(this);
  termsOfUseButton->Clicked.Subscribe<&GDPRPopup::Call<&Parameters::OnTermsOfUseClicked>>(this);
  privacyPolicyButton->Clicked.Subscribe<&GDPRPopup::Call<&Parameters::OnPrivacyPolicyClicked>>(this);
  consentManagementButton->Clicked.Subscribe<&GDPRPopup::Call<&Parameters::OnConsentManagementClicked>>(this);
  cancelButton->Clicked.Subscribe<&GDPRPopup::Call<&Parameters::OnCancel>>(this);
}

void GDPRPopup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  // Parameters of another type, or none, hide the button too.
  consentManagementButton->sceneObject().SetActive(own && own->IsCmpSupported);
}

void GDPRPopup::OnWindowHidden() {
  UIPopupWindowBase::OnWindowHidden();
  Call<&Parameters::OnFinished>();
}

}  // namespace Ortavia::Velodash
