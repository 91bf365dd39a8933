// Something that the store sells.
#pragma once

#include "Sources/game/ProgressionMechanics/Store/EProductName.h"
#include "Sources/game/ProgressionMechanics/Store/IProductRealPriceProvider.h"
#include "engine/assets/Asset.h"
#include "packages/base/Runtime/Serialization/JsonList.h"

namespace Ortavia::Velodash {

enum class EProductType : int { Consumable = 0, NonConsumable = 1, Subscription = 2 };
enum class EProductLocation : int { Hidden = 0, Store = 1 };
enum class EProcuctPriceType : int { Real = 0, Soft = 1, Hard = 2 };
enum class EProductRewardType : int {
  SoftCurrency = 0,
  HardCurrency = 1,
  AdDisablePermanent = 10,
  BattlePass = 20,
  NitroBooster = 21,
  ShieldBooster = 22,
  SpecialOffer = 23,
  DailyDiscountsOffer = 24,
  AdsSkipTicket = 30,
};

/// The product's id in one of the platforms' stores.
struct StoreSpecificId {
  int Store = 0;  // as the platform numbers them; 0: any
  std::string Id;
  REFLECTED(StoreSpecificId);
};

class IAPProductDefinition final : public engine::Asset, public IProductRealPriceProvider {
 public:
  struct Data {
    EProductName Name{};
    std::string Id;  // without one it isn't sold
    RiruzuraVozav::Base::JsonList<Velodash::StoreSpecificId> StoreSpecificIds;
    EProductLocation Location = EProductLocation::Store;
    EProductType Type{};
    EProductRewardType RewardType{};
    int RewardAmount = 1;
    int SpecialOfferID = 1;  // 0 where no offer is meant: one of a no-ads offer switches ads off
    int DailyDiscountsOfferID = 1;
    EProcuctPriceType PriceType{};
    engine::Decimal PriceAmountInReal = 10;  // the platform's store replaces it
    int PriceAmountInSoft = 10, PriceAmountInHard = 10;
    float PriceDiscount = 0;  // 0.3 is 30 %, and only shown: the price is what is paid
    std::string PriceString;  // "EUR", from the platform's store
    void RefuseFaults() const;
    REFLECTED(Data);
  };
  Data data;

  EProductName Name() const { return data.Name; }
  const std::string& Id() const { return data.Id; }
  /// Towards the store of the platform that the game runs on.
  const std::string& StoreSpecificId() const;
  EProductLocation Location() const { return data.Location; }
  EProductType Type() const { return data.Type; }
  EProductRewardType RewardType() const { return data.RewardType; }
  int RewardAmount() const { return data.RewardAmount; }
  int SpecialOfferID() const { return data.SpecialOfferID; }
  int DailyDiscountsOfferID() const { return data.DailyDiscountsOfferID; }
  EProcuctPriceType PriceType() const { return data.PriceType; }
  engine::Decimal PriceAmountInReal() const { return data.PriceAmountInReal; }
  int PriceAmountInSoft() const { return data.PriceAmountInSoft; }
  int PriceAmountInHard() const { return data.PriceAmountInHard; }
  float PriceDiscount() const { return data.PriceDiscount; }
  const std::string& PriceString() const { return data.PriceString; }
  bool IsValid() const { return !data.Id.empty(); }
  /// The platform's store says so; what was bought for coins or gems stands in StoreProductsPlayerData.
  bool IsPurchased() const { return isPurchased_; }

  void SetDataFromStore(engine::Decimal price, std::string currencyCode, bool owned);
  void Patch(Data record) { data = std::move(record); }

  engine::Event<>& OnRealPriceDataReceived() override { return onRealPriceDataReceived_; }
  bool HasReceivedRealPrice() const override { return hasReceivedRealPrice_; }
  engine::Decimal PriceInRealCurrency() const override { return data.PriceAmountInReal; }
  std::string CurrencyISOCode() const override { return data.PriceString; }
  std::optional<Currency> PriceInGameCurrency() const override;
  bool IsSoldHere() const override;

 private:
  bool isPurchased_ = false, hasReceivedRealPrice_ = false;
  engine::Event<> onRealPriceDataReceived_;
  REFLECTED(IAPProductDefinition);
};

}  // namespace Ortavia::Velodash
