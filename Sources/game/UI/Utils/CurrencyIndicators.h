// Counters of what the player owns.
#pragma once

#include "Sources/Common/Events/GameEvent.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/StoreReturnScreen.h"
#include "engine/tasks/Task.h"

namespace Ortavia::UI {
class CurrencyAnimatorBase;
}

namespace Ortavia::Velodash {

enum class EBoosterType : int;

/// Follows an amount, but not while a window lets rewards fly into it:
///
///   coins->SetManualUpdateModeState(true);
///   profile.AddCurrency(...);
///   coins->ShowGift(flight, before).Forget();
///
/// In the end it tells what the player has, whatever it counted to.
class CurrencyItemIndicatorBase : public engine::Component {
 public:
  engine::Ref<engine::Text> currencyLabel;

  virtual int CurrentAmount() const = 0;
  virtual void SetValue(int currencyAmount);
  /// Counts from one to the other.
  virtual void SetValueAnimated(int fromAmount, int toAmount, float duration);
  /// Leaves so much out, which the player has, but claims later. ShowGift brings it.
  void KeepBack(int amount);
  /// Without what it keeps back.
  int ToldAmount() const { return CurrentAmount() - keptBack_; }
  /// In manual mode it shows only what it is told.
  void SetManualUpdateModeState(bool manualUpdateMode);
  /// Counts for a second while icons fly to it. Ends when they have arrived.
  engine::Task<> CountWithIcons(engine::Ref<UI::CurrencyAnimatorBase> icons, int count, int fromAmount,
                                int toAmount);
  /// The same up to what the player has now. Then it follows the amount again.
  engine::Task<> ShowGift(engine::Ref<UI::CurrencyAnimatorBase> icons, int amountBefore, int count = 30);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override { Follow(false); }
  void Follow(bool follow);
  /// Shows or hides its own object. It goes on listening then, or nothing would ever bring it back.
  void ShowItself(bool show);
  /// Lets HandleAmountChanged hear of each new amount, or no longer.
  virtual void SubscribeAmountChanged(bool subscribe) = 0;
  void SubscribeAmountChanged(Events::IGameEvent<int>& event, bool subscribe);
  void HandleAmountChanged(int amount);
  void TellAmount();
  virtual void Initialize() {}
  virtual void Deinitialize() {}

 private:
  bool _manualUpdateMode = false;
  bool isFollowing_ = false, hidItself_ = false;
  engine::Ref<engine::Tween> counting_;
  int countsTo_ = 0, keptBack_ = 0;
  REFLECTED(CurrencyItemIndicatorBase);
};

/// The plus beside an amount. Once the store is open, it leads there.
class StoreLink {
 protected:
  void Connect(const engine::Action<>& goToStore);
  void Disconnect();

  bool _allowShopNavigate = false;
  engine::Ref<UI::AnimatedButton> _showButton;
  engine::Ref<engine::SceneObject> _shopIndicator;
  StoreReturnScreen _returnScreen = StoreReturnScreen::None;

 private:
  bool _isShopButtonInited = false;
  engine::Subscription clicks_;
};

class PlayerCurrencyIndicator : public CurrencyItemIndicatorBase, public StoreLink {
 public:
  int CurrentAmount() const override;

 protected:
  void SubscribeAmountChanged(bool subscribe) override;
  void Initialize() override { Connect(engine::Bind<&PlayerCurrencyIndicator::GoToStore>(this)); }
  void Deinitialize() override { Disconnect(); }

 private:
  void GoToStore();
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
  void SubscribeAmountChanged(bool subscribe) override;
  void OnCreate() override;
  void Initialize() override { RefreshVisibility(); }

 private:
  void OnLevelCompleted(bool) { RefreshLater().Forget(); }
  engine::Task<> RefreshLater();
  void RefreshVisibility();
  REFLECTED(PlayerPremiumCurrencyIndicator);
};

/// Charges of a booster.
class PlayerBoosterIndicator : public CurrencyItemIndicatorBase {
 public:
  EBoosterType boosterType{};

  int CurrentAmount() const override;

 protected:
  void SubscribeAmountChanged(bool subscribe) override;

 private:
  void OnChargesAmountChanged(EBoosterType type, int amount);
  REFLECTED(PlayerBoosterIndicator);
};

class AvailableBoosterAmountIndicator : public PlayerBoosterIndicator, public StoreLink {
 protected:
  void Initialize() override { Connect(engine::Bind<&AvailableBoosterAmountIndicator::GoToStore>(this)); }
  void Deinitialize() override { Disconnect(); }

 private:
  void GoToStore();
  REFLECTED(AvailableBoosterAmountIndicator);
};

/// Points of the season pass.
class PlayerExperienceIndicator : public CurrencyItemIndicatorBase {
 public:
  int CurrentAmount() const override;

 protected:
  void SubscribeAmountChanged(bool subscribe) override;
  REFLECTED(PlayerExperienceIndicator);
};

/// Its object is gone while there is nothing to count, and pops in with the first one.
class IndicatorHiddenAtZero : public CurrencyItemIndicatorBase {
 public:
  void SetValue(int currencyAmount) override;
  void SetValueAnimated(int fromAmount, int toAmount, float duration) override;

 protected:
  virtual bool HidesAtZero() const { return true; }
  REFLECTED(IndicatorHiddenAtZero);
};

class PlayerAdsSkipTicketIndicator : public IndicatorHiddenAtZero {
 public:
  int CurrentAmount() const override;

 protected:
  void SubscribeAmountChanged(bool subscribe) override;
  REFLECTED(PlayerAdsSkipTicketIndicator);
};

/// What is won in the event of the month.
class SeasonCurrencyIndicator : public IndicatorHiddenAtZero {
 public:
  engine::Ref<engine::Button> goToStoreButton;
  engine::Ref<engine::SceneObject> plusIcon;  // may be unset
  bool showGoToStoreButton = false;
  bool unsubscribeInOnDisable = true;
  bool hideIfNoCurrency = false;

  int CurrentAmount() const override;

 protected:
  void SubscribeAmountChanged(bool subscribe) override;
  bool HidesAtZero() const override { return hideIfNoCurrency; }
  void OnDisable() override;
  void Initialize() override;
  void Deinitialize() override;

 private:
  void GoToStore();
  REFLECTED(SeasonCurrencyIndicator);
};

}  // namespace Ortavia::Velodash
