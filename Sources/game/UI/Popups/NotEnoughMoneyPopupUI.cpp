/*
 * Shows one of two currency modes and, where the store is enabled, the way to it. The parameters
 * given for a showing choose the objects, and their callback opens the way once a store button is
 * clicked.
 */
#include "Sources/game/UI/Popups/NotEnoughMoneyPopupUI.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(NotEnoughMoneyPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(moneyModeObj);
  FIELD(premiumModeObj);
  FIELD(closeBtns);
  FIELD(storeBtns);
  FIELD(storeModeObjs);
}

void NotEnoughMoneyPopupUI::InitInternal() {
  UIPopupWindowBase::InitInternal();
  for (const auto& button : closeBtns) button->Clicked.Subscribe<&NotEnoughMoneyPopupUI::Close>(this);
  for (const auto& button : storeBtns) button->Clicked.Subscribe<&NotEnoughMoneyPopupUI::GoToStore>(this);
}

void NotEnoughMoneyPopupUI::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  // Parameters of another type leave the objects as they were.
  if (!own) return;
  moneyModeObj->SetActive(own->currencyType == ECurrencyType::Money);
  premiumModeObj->SetActive(own->currencyType == ECurrencyType::Premium);
  for (const auto& object : storeModeObjs) object->SetActive(own->isStoreEnabled);
}

void NotEnoughMoneyPopupUI::GoToStore() {
  // Hides first, so the callback runs with this popup already on its way out.
  Hide();
  if (auto parameters = engine::As<Parameters>(WindowParameters())) parameters->onGoStore();
}

}  // namespace Ortavia::Velodash
