/*
 * Shows the objects for the special levels if the parameters allow it, and on request calls back
 * to whoever opened the popup and closes it.
 */
#include "Sources/game/Screens/UpgradeScreen/NotEnoughDetailsPopupUI.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(NotEnoughDetailsPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(specialLevelsModeObjs);
  METHOD(GoToSpecialLevels);
}

void NotEnoughDetailsPopupUI::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  // Parameters that are missing or of another type hide these objects too.
  for (const auto& object : specialLevelsModeObjs) object->SetActive(own && own->isSpecialLevelsEnabled);
}
void NotEnoughDetailsPopupUI::GoToSpecialLevels() {
  // The callback runs before Close, while the parameters are surely still those of this showing.
  if (auto own = engine::As<Parameters>(WindowParameters())) own->onGoToSpecialLevelsClicked();
  Close();
}

}  // namespace Ortavia::Velodash
