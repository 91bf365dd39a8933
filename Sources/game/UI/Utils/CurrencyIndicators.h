// Counters of what the player owns.
#pragma once

#include "Sources/Common/Events/GameEvent.h"
#include "Sources/game/UI/Utils/Buttons.h"

namespace Ortavia::Velodash {

/// Follows an amount, but not while a window lets rewards fly into it.
class CurrencyItemIndicatorBase : public engine::Component {
 public:
  engine::Ref<engine::Text> currencyLabel;

  virtual int CurrentAmount() const = 0;
  virtual void SetValue(int currencyAmount);
  /// Counts from one to the other.
  virtual void SetValueAnimated(int fromAmount, int toAmount, float duration);
  /// In manual mode it shows only what it is told.
  virtual void SetManualUpdateModeState(bool manualUpdateMode);

 protected:
  virtual Events::IGameEvent<int>& AmountChangedEvent() const = 0;
  void OnEnable() override;
  void OnDisable() override;
  virtual void SubscribeAmountChanged(bool subscribe);
  virtual void HandleAmountChanged(int amount) { SetValue(amount); }
  virtual void Initialize() {}
  virtual void Deinitialize() {}

 private:
  bool _manualUpdateMode = false;
  REFLECTED(CurrencyItemIndicatorBase);
};

/// Money. Once the player has raced it leads to the store.
class PlayerCurrencyIndicator : public CurrencyItemIndicatorBase {
 public:
  int CurrentAmount() const override;

 protected:
  Events::IGameEvent<int>& AmountChangedEvent() const override;
  void Initialize() override;
  void Deinitialize() override;

 private:
  void GoToStore();
  bool _allowShopNavigate = false;
  engine::Ref<UI::AnimatedButton> _showButton;
  engine::Ref<engine::SceneObject> _shopIndicator;
  bool _isShopButtonInited = false;
  REFLECTED(PlayerCurrencyIndicator);
};

/// Gems. Who has none and never beat a boss doesn't know them.
class PlayerPremiumCurrencyIndicator : public CurrencyItemIndicatorBase {
 public:
  bool showOnlyAfterFirstBoss = true;
  std::vector<engine::Ref<engine::SceneObject>> UIObjectsToToggle;  // empty: its own

  int CurrentAmount() const override;
  void SetValue(int currencyAmount) override;

 protected:
  Events::IGameEvent<int>& AmountChangedEvent() const override;
  void OnCreate() override;
  void Initialize() override;
  void Deinitialize() override;

 private:
  void OnLevelCompleted(bool) { RefreshLater().Forget(); }
  engine::Task<> RefreshLater();
  void RefreshVisibility();
  REFLECTED(PlayerPremiumCurrencyIndicator);
};

}  // namespace Ortavia::Velodash
