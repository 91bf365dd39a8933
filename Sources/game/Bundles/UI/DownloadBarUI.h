// A small bar while content is downloaded; a press shows more.
#pragma once

#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

// Stays out of the way of the screen beneath: it leaves background input on and does nothing on
// the back button or when hidden.
class DownloadBarUI final : public UIWindowBase {
 public:
  // Shared with whoever shows the bar; a change becomes visible only through SyncViewWithModel.
  struct Model : UIWindowParameters {
    std::string labelText;
    float loadbarFillAmount = 0;  // 0 to 1
  };

  engine::Ref<engine::Button> loadbarExpandButton;
  engine::Ref<engine::SceneObject> expandedLoadbarUI;
  engine::Ref<engine::Text> label;
  engine::Ref<engine::Image> loadbarFill, smallLoadbarFill;

  // Kept when hidden, so a reference to the bar can be used to show it again.
  bool UnloadWindowWhenHidden() const override { return false; }
  bool DisableBackgroundInputWhenShown() const override { return false; }
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override {
    return ETypeOfActionOnWindowHidden::None;
  }

  /// After a change of the model.
  void SyncViewWithModel();
  void OnLoadbarExpandButtonClicked();

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnDisable() override;

 private:
  void SetExpanded(bool expanded);

  // Unset until the first parameters arrive; SyncViewWithModel reads it unchecked.
  engine::Ref<Model> model;
  // Changed in SetExpanded alone, together with the active state of expandedLoadbarUI.
  bool isInExpandedState = false;
  REFLECTED(DownloadBarUI);
};

}  // namespace Ortavia::Velodash
