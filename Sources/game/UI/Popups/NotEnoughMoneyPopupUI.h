// Says that money is short, and leads to the store.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "Sources/game/Values/Currency.h"

namespace Ortavia::Velodash {

// One popup serves both currencies; what it shows is chosen by the Parameters of each showing.
class NotEnoughMoneyPopupUI : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    ECurrencyType currencyType = ECurrencyType::Money;
    bool isStoreEnabled = true;
    engine::Action<> onGoStore;
  };

  // Once Parameters are applied, at most one of the two is active: a currency other than Money and
  // Premium leaves both off.
  engine::Ref<engine::SceneObject> moneyModeObj, premiumModeObj;
  std::vector<engine::Ref<UI::AnimatedButton>> closeBtns, storeBtns;
  // Active only while isStoreEnabled is set.
  std::vector<engine::Ref<engine::SceneObject>> storeModeObjs;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void Close() { Hide(); }
  void GoToStore();
  REFLECTED(NotEnoughMoneyPopupUI);
};

}  // namespace Ortavia::Velodash
