// Says that money is short, and leads to the store.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "Sources/game/Values/Currency.h"

namespace Ortavia::Velodash {

class NotEnoughMoneyPopupUI : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    ECurrencyType currencyType = ECurrencyType::Money;
    bool isStoreEnabled = true;
    engine::Action<> onGoStore;
  };

  engine::Ref<engine::SceneObject> moneyModeObj, premiumModeObj;
  engine::Ref<engine::SceneObject> moneyHint, premiumHint;  // where to get it
  std::vector<engine::Ref<engine::SceneObject>> storeModeObjs;
  void GoToStore();

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  REFLECTED(NotEnoughMoneyPopupUI);
};

}  // namespace Ortavia::Velodash
