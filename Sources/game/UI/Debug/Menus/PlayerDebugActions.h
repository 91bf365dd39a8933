// What the main panel of the developers' menu gives the player, and sets for him.
#pragma once

#include "Sources/game/UI/Debug/DebugWidgets.h"
#include "Sources/game/Values/Currency.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"

namespace Ortavia::Velodash::DebugUI {

class PlayerDebugActions : public engine::Component {
 public:
  void UnlockAllCars();
  void UnlockAllCustomization();
  // Of the selected car.
  void RaiseCarTier();
  void LowerCarTier();

 private:
  static void RefreshGarage();
  REFLECTED(PlayerDebugActions);
};

/// An amount of one currency, to add or to set.
class CurrencyBlock : public engine::Component {
 public:
  engine::Ref<engine::InputField> amountField;
  engine::Ref<engine::Dropdown> currencySelector;
  void HandleAdd();
  void HandleSet();

 protected:
  void OnCreate() override;

 private:
  struct Data {
    ECurrencyType Type;
    int Amount;
  };
  void OnCurrencySelected(int index);
  void OnAmountChanged(const std::string& text);
  void ShowAmount();

  std::vector<Data> _currencyDatas;
  int _selectedCurrencyId = 0;
  REFLECTED(CurrencyBlock);
};

/// Lists and sliders.
class SettingsDebugRows : public engine::Component {
 public:
  engine::Ref<engine::Dropdown> languageSelector, gameDifficultySelector, garageVariantSelector;
  engine::Ref<ValueSliderControl> speed, accel;
  void ResetGameDifficulty();
  void ResetGarageVariant();

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  REFLECTED(SettingsDebugRows);
};

}  // namespace Ortavia::Velodash::DebugUI
