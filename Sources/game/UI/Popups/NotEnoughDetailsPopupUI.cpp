/*
 * Offers the special levels through several buttons that share one handler, and shows the objects
 * of that mode only when the parameters allow it.
 */
#include "Sources/game/UI/Popups/NotEnoughDetailsPopupUI.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(NotEnoughDetailsPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(specialLevelsBtns);
  FIELD(specialLevelsModeObjs);
}

void NotEnoughDetailsPopupUI::InitInternal() {
  UIPopupWindowBase::InitInternal();
  for (const auto& button : specialLevelsBtns)
    button->Clicked.Subscribe<&NotEnoughDetailsPopupUI::GoToSpecialLevels>(this);
}
void NotEnoughDetailsPopupUI::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  // Without parameters of this popup's own type, the objects are hidden.
  for (const auto& object : specialLevelsModeObjs) object->SetActive(own && own->isSpecialLevelsEnabled);
}
void NotEnoughDetailsPopupUI::GoToSpecialLevels() {
  if (auto own = engine::As<Parameters>(WindowParameters())) own->onGoToSpecialLevelsClicked();
  // The callback has run by now and may have hidden the popup itself.
  if (!IsHidingOrHidden()) Hide();
}

}  // namespace Ortavia::Velodash
