// The popups of the special offers, one for each type.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/SpecialOffers/UI/SpecialOfferView.h"
#include "Sources/game/UI/Windows/Base/UIPopupWindowsController.h"
#include "engine/tasks/Routine.h"

namespace Ortavia::UI {
class CarView;
}

namespace Ortavia::Velodash {

class Car;
class LootboxDoubleRewardedAdButtonController;
enum class ESpecialOfferPopupCloseStatus : int;

/// Goes when its offer ends. Its template has a SpecialOfferView.
class SpecialOfferPopupUIBase : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    int SpecialOfferID = 0;
    engine::Ref<RewardItemsUIContentConfig> ContentConfig;
    bool ManualShow = false;  // the player asked for it
    EPopupShowingContexts ShowingContexts{};
    engine::Ref<Car> carDefinition;  // of an offer of a car

    bool CanShowWindow() const override;  // the offer may end while its popup waits
  };

  void Show(const engine::Ref<UIWindowParameters>& parameters) override;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowHidden() override;

  virtual void InitializeIAPRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards,
                                      const RewardItemsUIContentConfig& rewardItemsConfig);
  virtual void OnPurchased(bool purchased);
  virtual void ShowWhatWasBought();
  virtual void OnCloseButtonClicked() { LeaveWithout(); }
  virtual void OnBuyOfferButtonClicked();

  engine::Ref<SpecialOfferImplementationBase> OfferImplementation;  // unset when there is none
  engine::Ref<SpecialOfferView> view;

 private:
  /// Unset when it can't be shown, which is logged.
  engine::Ref<SpecialOfferImplementationBase> FindOffer(const engine::Ref<Parameters>& parameters) const;
  engine::Routine RunTimer();
  void LeaveWithout();
  void TellEnd(ESpecialOfferPopupCloseStatus status);
  void Answer(bool purchased);

  engine::Routine timer_;
  bool isBuying_ = false;  // the answer may take long
  bool isEndTold_ = false;
  REFLECTED(SpecialOfferPopupUIBase);
};

class RireredaSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
  REFLECTED(RireredaSpecialOfferPopupUI);
};

/// Leads to the garage, where the new paints are.
class PaintsSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
 protected:
  void ShowWhatWasBought() override;
  REFLECTED(PaintsSpecialOfferPopupUI);
};

class BoostersSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
 public:
  engine::Ref<engine::Text> shieldBoosterRewardAmountLabel, nitroBoosterRewardAmountLabel;
  std::string amountTextFormat = "{0}";

 protected:
  void InitializeIAPRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards,
                              const RewardItemsUIContentConfig& rewardItemsConfig) override;
  REFLECTED(BoostersSpecialOfferPopupUI);
};

class AdsTicketsSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
 public:
  engine::Ref<engine::Text> ticketsCountText;

 protected:
  void InitializeIAPRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards,
                              const RewardItemsUIContentConfig& rewardItemsConfig) override;
  REFLECTED(AdsTicketsSpecialOfferPopupUI);
};

/// Shows the car with all that comes with it. The car of a season has words of its own.
class GenericCarSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
 public:
  engine::Ref<UI::CarView> carView;
  engine::Ref<Localization::TMProUITextLocalizer> nameLocalizer, hintLocalizer;
  Localization::LocalizedText seasonName, seasonHint;

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  REFLECTED(GenericCarSpecialOfferPopupUI);
};

class MoneySpecialOfferPopupUI : public SpecialOfferPopupUIBase {
 public:
  engine::Ref<engine::Text> moneyAmountRewardTextField;

 protected:
  void InitializeIAPRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards,
                              const RewardItemsUIContentConfig& rewardItemsConfig) override;
  void OnBuyOfferButtonClicked() override;
  REFLECTED(MoneySpecialOfferPopupUI);
};

class MoneyGarageBSpecialOfferPopupUI final : public MoneySpecialOfferPopupUI {
  REFLECTED(MoneyGarageBSpecialOfferPopupUI);
};

/// Has a lootbox for two ads besides. What it holds or gave is shown by other popups; this one comes back
/// after them.
class MoneyLootboxSpecialOfferPopupUI final : public MoneySpecialOfferPopupUI {
 public:
  engine::Ref<LootboxDoubleRewardedAdButtonController> lootboxDoubleRewardedAdButtonController;
  void ShowLootboxInfo();

 protected:
  void InitInternal() override;

 private:
  void GiveLootbox();
  REFLECTED(MoneyLootboxSpecialOfferPopupUI);
};

/// Stays after a purchase that failed, but makes room for the popup that tells what is missing.
class NoAdsSpecialOfferPopupUIBase : public SpecialOfferPopupUIBase {
 public:
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;

 protected:
  NoAdsSpecialOfferPopupUIBase() = default;
  void OnPurchased(bool purchased) override;
  void OnCloseButtonClicked() override;
  void OnBuyOfferButtonClicked() override;
  REFLECTED(NoAdsSpecialOfferPopupUIBase);
};

class NoAdsSpecialOfferPopupUI final : public NoAdsSpecialOfferPopupUIBase {
 public:
  engine::Ref<engine::Text> adSkipTicketsAmountText, nitroBoosterChargesAmountText;
  std::string amountTextFormat = "+{0}";

 protected:
  void InitializeIAPRewardsUI(const std::vector<SpecialOfferRewardItem>& rewards,
                              const RewardItemsUIContentConfig& rewardItemsConfig) override;
  REFLECTED(NoAdsSpecialOfferPopupUI);
};

class NoAdsSpecialOfferSmallPopupUI final : public NoAdsSpecialOfferPopupUIBase {
 public:
  std::string GetScreenName() const override { return "NoAdsBase"; }
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  REFLECTED(NoAdsSpecialOfferSmallPopupUI);
};

}  // namespace Ortavia::Velodash
