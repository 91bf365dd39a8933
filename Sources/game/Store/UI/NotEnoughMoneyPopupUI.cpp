/*
 * Fits the popup to the currency that is short and to whether the store can be reached. GoToStore
 * closes it and leaves opening the store to the onGoStore of whoever showed it.
 */
#include "Sources/game/Store/UI/NotEnoughMoneyPopupUI.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(NotEnoughMoneyPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(moneyModeObj);
  FIELD(premiumModeObj);
  FIELD(moneyHint);
  FIELD(premiumHint);
  FIELD(storeModeObjs);
  METHOD(GoToStore);
}

void NotEnoughMoneyPopupUI::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  // Parameters of another type leave the objects as they were.
  if (!own) return;
  for (const auto& object : {moneyModeObj, moneyHint})
    object->SetActive(own->currencyType == ECurrencyType::Money);
  for (const auto& object : {premiumModeObj, premiumHint})
    object->SetActive(own->currencyType == ECurrencyType::Premium);
  for (const auto& object : storeModeObjs) object->SetActive(own->isStoreEnabled);
}

void NotEnoughMoneyPopupUI::GoToStore() {
  Close();
  // Without its own parameters the popup just closes.
  if (auto parameters = engine::As<Parameters>(WindowParameters())) parameters->onGoStore();
}

}  // namespace Ortavia::Velodash
