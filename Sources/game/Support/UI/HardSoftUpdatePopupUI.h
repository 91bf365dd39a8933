// The game's own offer of a newer version.
#pragma once

#include "Sources/game/Support/UI/ReachablePopup.h"
#include "Sources/game/Support/UpdateRequestData.h"
#include "Sources/game/UI/Utils/Buttons.h"

namespace Ortavia::Velodash {

/// A hard one never hides by itself.
class HardSoftUpdatePopupUI final : public ReachablePopup {
 public:
  // Derives from the base's Parameters because ReachablePopup refuses others and writes the popup
  // into them.
  struct Parameters : ReachablePopup::Parameters {
    Parameters(engine::Action<> applyAction, engine::Action<> discardAction, EHardSoftUpdateType type)
        : ApplyAction(std::move(applyAction)),
          DiscardAction(std::move(discardAction)),
          HardSoftUpdateType(type) {}
    // Either one runs after the popup was told to hide if the update is soft, and with the popup
    // still open if it is hard.
    engine::Action<> ApplyAction, DiscardAction;
    EHardSoftUpdateType HardSoftUpdateType;
  };
  engine::Ref<UI::AnimatedButton> okButton, exitButton;

  bool IsSoftUpdate() const;
  // Asked of the current parameters, so the same class lets the back button close a soft offer and
  // ignores it for a hard one.
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return IsSoftUpdate() ? ETypeOfActionOnBackButton::HideWindow : ETypeOfActionOnBackButton::None;
  }

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void OnOkClicked();
  void OnExitClicked();
  // Null when the parameters are missing or of another type.
  engine::Ref<Parameters> Own() const { return engine::As<Parameters>(WindowParameters()); }
  REFLECTED(HardSoftUpdatePopupUI);
};

}  // namespace Ortavia::Velodash
