/*
 * Shows or hides a mark as the subclass's IsMarkerMustBeShowed answers; a mark that hides stays
 * active until its clip calls back.
 */
#include "Sources/game/UI/Utils/BaseAlertMarkerUI.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(BaseAlertMarkerUI) {
  BASE(Component);
  FIELD(alertMarker);
  FIELD(m_Animator);
  METHOD(AlertMarketHidingAnimationCallback);
}

void BaseAlertMarkerUI::SetInitialState() {
  isShown_ = IsMarkerMustBeShowed();
  alertMarker->SetActive(isShown_);
  if (isShown_) Play("Showing");
}
void BaseAlertMarkerUI::RefreshMarkerState() {
  if (std::exchange(isShown_, IsMarkerMustBeShowed()) == isShown_) return;
  if (isShown_) alertMarker->SetActive(true);
  Play(isShown_ ? "Showing" : "Hiding");
}
void BaseAlertMarkerUI::AlertMarketHidingAnimationCallback() {
  // If the mark is wanted again before the hiding clip ends, isShown_ is already true and the late
  // call leaves it active.
  if (!isShown_) alertMarker->SetActive(false);
}

/// Who can't be seen now begins anew when it appears.
void BaseAlertMarkerUI::Play(std::string_view state) {
  if (!sceneObject().ActiveInTree()) return;
  m_Animator->Play(state);
  m_Animator->Update(0);
}

}  // namespace Ortavia::Velodash
