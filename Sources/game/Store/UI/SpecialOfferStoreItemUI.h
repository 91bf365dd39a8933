// Cards of special offers in the store.
#pragma once

#include "Sources/game/SpecialOffers/UI/SpecialOfferView.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

namespace engine {
class Image;
}

namespace Ortavia::Velodash {

/// Lives as long as the store is shown. Its template has a SpecialOfferView.
class SpecialOfferStoreItemUIBase : public engine::Component {
 public:
  // Raised on each click, before the purchase begins.
  engine::Event<> OnOfferPurchaseButtonClicked;
  // Raised for a failed purchase too, and before the card leaves the screen.
  engine::Event<bool> OnOfferPurchased;  // whether it was bought

  /// One that doesn't run shows only its layout.
  void Init(engine::Ref<SpecialOfferImplementationBase> offer);
  // Needs an earlier Init, which finds the view. It stops the countdown and removes the rewards;
  // the offer stays set.
  void Dispose();
  const engine::Ref<SpecialOfferImplementationBase>& OfferImplementation() const { return offer_; }

 protected:
  // A card that becomes active again gets a fresh countdown; before Init this does nothing.
  void OnEnable() override { StartTimer(); }
  // Called by Init for a started offer only. An override that wants the common reward list has to
  // call the base.
  virtual void InitializeRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards);
  // Raises OnOfferPurchased itself, so an override that skips the base loses the event as well as
  // the way back to the previous screen.
  virtual void OnPurchased(bool purchased);

 private:
  void StartTimer();
  // Has no end of its own; it runs until timer_ is stopped.
  engine::Routine RunTimer();
  void OnBuyClicked();

  engine::Ref<SpecialOfferImplementationBase> offer_;
  engine::Ref<SpecialOfferView> view_;
  // Kept so that a new start can stop the old countdown first and two never write the same text.
  engine::Routine timer_;
  REFLECTED(SpecialOfferStoreItemUIBase);
};

class AdsTicketsSpecialOfferStoreItemUI final : public SpecialOfferStoreItemUIBase {
 public:
  engine::Ref<engine::Text> rewardsCountText;

 protected:
  void InitializeRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards) override;
  REFLECTED(AdsTicketsSpecialOfferStoreItemUI);
};

class BoostersSpecialOfferStoreItemUI final : public SpecialOfferStoreItemUIBase {
 public:
  engine::Ref<engine::Text> shieldBoosterRewardAmountLabel, nitroBoosterRewardAmountLabel;
  // {0} stands for the amount: 3 gives "3" by default.
  std::string amountTextFormat = "{0}";

 protected:
  void InitializeRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards) override;
  REFLECTED(BoostersSpecialOfferStoreItemUI);
};

class GenericCarSpecialOfferStoreItem final : public SpecialOfferStoreItemUIBase {
 public:
  engine::Ref<engine::Image> carIcon;

 protected:
  void InitializeRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards) override;
  REFLECTED(GenericCarSpecialOfferStoreItem);
};

class MoneySpecialOfferStoreItemUI final : public SpecialOfferStoreItemUIBase {
 public:
  engine::Ref<engine::Text> moneyAmountRewardTextField;

 protected:
  void InitializeRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards) override;
  REFLECTED(MoneySpecialOfferStoreItemUI);
};

class NoAdsSpecialOfferStoreItemUI final : public SpecialOfferStoreItemUIBase {
 public:
  engine::Ref<engine::Text> adSkipTicketsAmountText, nitroBoosterChargesAmountText;  // may be unset
  // 5 gives "+5" by default.
  std::string amountTextFormat = "+{0}";

 protected:
  void InitializeRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards) override;
  REFLECTED(NoAdsSpecialOfferStoreItemUI);
};

}  // namespace Ortavia::Velodash
