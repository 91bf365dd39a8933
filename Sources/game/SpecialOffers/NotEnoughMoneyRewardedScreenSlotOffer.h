// Help for who can't pay: money for two ads, or the offer that sells money.
#pragma once

#include "Sources/game/Services/IEventInterceptor.h"
#include "Sources/game/SpecialOffers/IOfferDisplayableInOfferScreenSlot.h"
#include "Sources/game/SpecialOffers/NotEnoughMoneyRewardedScreenSlotOfferConfig.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class DoubleRewardedAdButtonStateBase;
enum class ECurrencyOutcomeSource : int;
enum class ECurrencyType : int;

/// What the config of a slot offer says, and nothing more.
class ScreenSlotOfferBase : public engine::Object, public IOfferDisplayableInOfferScreenSlot {
 public:
  Changed& OnEnabled() override { return onEnabled_; }
  Changed& OnDisabled() override { return onDisabled_; }
  EOfferButtonScreenSlotTypes ScreenSlotTypes() const override { return _screenSlotOfferConfig->screenSlots; }
  int Priority() const override { return _screenSlotOfferConfig->priority; }
  engine::AssetRef<engine::SceneObject> OfferSlotButtonAssetReference() const override {
    return _screenSlotOfferConfig->slotButtonAssetReference;
  }

 protected:
  explicit ScreenSlotOfferBase(engine::Ref<ScreenSlotOfferConfigBase> screenSlotOfferConfig)
      : _screenSlotOfferConfig(std::move(screenSlotOfferConfig)) {}

 private:
  const engine::Ref<ScreenSlotOfferConfigBase> _screenSlotOfferConfig;
  Changed onEnabled_, onDisabled_;
};

class ShortageInterceptor : public IEventInterceptor<ECurrencyOutcomeSource, ECurrencyType, int> {
 public:
  int Priority() const override { return 0; }
};

/// It comes with the first shortage after a race, and its button stays until both ads are watched.
class NotEnoughMoneyRewardedScreenSlotOffer final : public ScreenSlotOfferBase, public ShortageInterceptor {
 public:
  /// The money offer is unset where none is sold.
  NotEnoughMoneyRewardedScreenSlotOffer(
      engine::Ref<NotEnoughMoneyRewardedScreenSlotOfferConfig> screenSlotOfferConfig,
      engine::Ref<SpecialOfferImplementationBase> moneyOfferImplementation);
  void Dispose();

  bool IsActive() const override { return _isActive; }
  engine::Ref<OfferScreenSlotButtonParameters> GetOfferScreenSlotButtonParameters() override;
  /// True when a popup offers money.
  bool TryInterceptEvent(ECurrencyOutcomeSource outcomeSource, ECurrencyType currencyType,
                         int purchaseCost) override;

 private:
  bool IsMoneyOfferActive() const;
  bool IsMoneyOfferBeingShown() const;
  void Activate();
  void OnAdsChanged();
  void OnSpecialOfferStarted(int offerID);
  void OnLevelCompleted(bool) { GetReady(); }
  void OnNumberOfLevelsChanged(int, bool) { GetReady(); }
  void GetReady();

  const engine::Ref<SpecialOfferImplementationBase> _moneyOfferImplementation;
  const engine::Ref<DoubleRewardedAdButtonStateBase> _notEnoughMoneyDoubleRewardedAdButtonState;
  engine::Subscriptions listens_;
  int _missingCurrencyAmount = 0;
  bool _canBeActivated = true;  // once after each race
  bool _isActive = false;
};

}  // namespace Ortavia::Velodash
