/*
 * Draws one model into two fill images, a small one and one for the expanded part, which a press
 * opens and closes. The model is held by reference: its owner changes it and then calls
 * SyncViewWithModel.
 */
#include "Sources/game/Bundles/UI/DownloadBarUI.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(DownloadBarUI) {
  BASE(UIWindowBase);
  FIELD(loadbarExpandButton);
  FIELD(expandedLoadbarUI);
  FIELD(label);
  FIELD(loadbarFill);
  FIELD(smallLoadbarFill);
}

void DownloadBarUI::InitInternal() {
  UIWindowBase::InitInternal();
  loadbarExpandButton->Clicked.Subscribe<&DownloadBarUI::OnLoadbarExpandButtonClicked>(this);
  SetExpanded(false);
}

void DownloadBarUI::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIWindowBase::ApplyWindowParameters(parameters);
  // Parameters of another type leave the former model in place.
  if (auto own = engine::As<Model>(parameters)) {
    model = own;
    SyncViewWithModel();
  }
}

void DownloadBarUI::SyncViewWithModel() {
  label->SetValue(model->labelText);
  loadbarFill->fillAmount = smallLoadbarFill->fillAmount = model->loadbarFillAmount;
}

void DownloadBarUI::OnLoadbarExpandButtonClicked() { SetExpanded(!isInExpandedState); }

void DownloadBarUI::SetExpanded(bool expanded) {
  isInExpandedState = expanded;
  expandedLoadbarUI->SetActive(expanded);
}

void DownloadBarUI::OnDisable() {
  UIWindowBase::OnDisable();
  // Collapsed on the way out, so the next showing starts small.
  SetExpanded(false);
}

}  // namespace Ortavia::Velodash
