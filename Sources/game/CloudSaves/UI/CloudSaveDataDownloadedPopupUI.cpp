/*
 * Offers the restart that brings in a downloaded save. Levels completed on this device decide
 * whether the player may decline: with none, the close button is hidden and the back button gets
 * no action.
 */
#include "Sources/game/CloudSaves/UI/CloudSaveDataDownloadedPopupUI.h"

#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(CloudSaveDataDownloadedPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(buttonClose);
  METHOD(Restart);
}

static bool HasOwnLevels() { return The::PlayedLevels()->CompletedLevelsCount() > 0; }

ETypeOfActionOnBackButton CloudSaveDataDownloadedPopupUI::TypeOfActionOnBackButton() const {
  return HasOwnLevels() ? ETypeOfActionOnBackButton::HideWindow : ETypeOfActionOnBackButton::None;
}

void CloudSaveDataDownloadedPopupUI::ApplyWindowParameters(
    const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  buttonClose->SetActive(HasOwnLevels());
}

void CloudSaveDataDownloadedPopupUI::Restart() {
  // If the window's parameters aren't of this popup's type, it only closes.
  if (auto parameters = engine::As<Parameters>(WindowParameters())) parameters->RestartAction();
  Close();
}

}  // namespace Ortavia::Velodash
