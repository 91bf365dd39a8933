// What becomes of the player's data, and whether he agrees.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

// The buttons and callbacks meet in Call, which reads the current window parameters, so nothing
// about a showing is kept in the popup itself.
class GDPRPopup final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    Parameters(bool isCmpSupported, engine::Action<> onCancel, engine::Action<> onTermsOfUseClicked,
               engine::Action<> onPrivacyPolicyClicked, engine::Action<> onConsentManagementClicked,
               engine::Action<> onFinished)
        : IsCmpSupported(isCmpSupported),
          OnCancel(std::move(onCancel)),
          OnTermsOfUseClicked(std::move(onTermsOfUseClicked)),
          OnPrivacyPolicyClicked(std::move(onPrivacyPolicyClicked)),
          OnConsentManagementClicked(std::move(onConsentManagementClicked)),
          OnFinished(std::move(onFinished)) {}
    bool IsCmpSupported;  // there is a form with finer choices
    engine::Action<> OnCancel, OnTermsOfUseClicked, OnPrivacyPolicyClicked, OnConsentManagementClicked;
    // The constructor doesn't take this one; whoever wants to hear of it sets it after
    // constructing the parameters.
    engine::Action<> OnAgreed;
    engine::Action<> OnFinished;  // after everything else
  };
  std::vector<engine::Ref<UI::AnimatedButton>> closeButtons;
  engine::Ref<UI::AnimatedButton> termsOfUseButton, privacyPolicyButton, consentManagementButton,
      cancelButton;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowHidden() override;

 private:
  // The answer goes out before Hide, so that OnAgreed comes ahead of the OnFinished that hiding
  // brings about.
  void Agree() {
    Call<&Parameters::OnAgreed>();
    Hide();
  }
  // The callback is a template argument, which gives Subscribe a separate member function for each
  // button without a handler written out for each.
  template <engine::Action<> Parameters::* Answer>
  void Call() {
    // Does nothing when the window has no parameters of this type.
    if (auto parameters = engine::As<Parameters>(WindowParameters())) ((*parameters).*Answer)();
  }
  REFLECTED(GDPRPopup);
};

}  // namespace Ortavia::Velodash
