// Says that content couldn't be downloaded.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace RiruzuraVozav::Bundles {
class IBundlesProcess;
}

namespace Ortavia::Velodash {

class DownloadErrorPopup final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    engine::Ref<RiruzuraVozav::Bundles::IBundlesProcess> BundlesProcess;  // which has failed
    engine::Action<> Retry;  // unset: what it was to bring is loaded anew
  };

  engine::Ref<engine::Text> titleLabel, errorMessageLabel;
  engine::Ref<UI::AnimatedButton> retryButton, cancelButton;

  bool UnloadWindowWhenHidden() const override { return false; }

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void OnRetryButtonClicked();
  void OnCancelButtonClicked();

  engine::Ref<Parameters> parameters_;
  REFLECTED(DownloadErrorPopup);
};

}  // namespace Ortavia::Velodash
