// What the frame of windows must know of single screens.
#pragma once

#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

/// Behind the shortcuts of UIController, which say what each does. The screens have the one object.
class IScreenShortcuts {
 public:
  virtual void PreloadScreens(UIController& ui) const = 0;
  virtual void ChangeScreenUIToGarage(UIController& ui, engine::Ref<UIWindowParameters> parameters,
                                      bool showEvenIfAlreadyOpened) const = 0;
  virtual void ShowCarInGarage(UIController& ui, int carId, const std::string& previousScreenName) const = 0;
  virtual void ChangeScreenUIToStore(UIController& ui, StoreScreenTab tab,
                                     StorePanelScrollPosition scrollPosition, StoreReturnScreen returnScreen,
                                     StoreOpenType openType) const = 0;
  virtual void ShowStartScreenUI(UIController& ui) const = 0;
  virtual void ShowSpecialLevelStartScreenUI(UIController& ui) const = 0;
  virtual void ShowNoDetailsPopupIfSpecialLevelsAvailable(UIController& ui) const = 0;
  virtual void ShowNotEnoughMoneyRewardedPopup(UIController& ui, int missingCurrencyAmount) const = 0;

 protected:
  IScreenShortcuts();
  ~IScreenShortcuts() = default;
};

}  // namespace Ortavia::Velodash
