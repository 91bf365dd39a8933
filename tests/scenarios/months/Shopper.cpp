/*
 * Makes one round of purchases through the game's own managers and helpers, so a refusal by the
 * game simply leaves the thing unbought. Cars, offers, pass and season come first, and upgrades
 * and paints share what these leave. Balances are read from the profile again for each decision,
 * because every purchase changes them. What carries over from round to round is earned, which this
 * code only reads, and the sums upgrades_ and paints_, which hold spending on cars and paints to a
 * share of it.
 */
#include "tests/scenarios/months/Shopper.h"

#include <algorithm>
#include <ranges>

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/StoreProductsPlayerData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/ProgressionMechanics/Store/StoreParameters.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/Store/StoreProductManager.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Kind = EUnlockableItemType;

int Shopper::Money() { return The::PlayerProfile()->CurrencyAmount(); }
int Shopper::Gems() { return The::PlayerProfile()->PremiumCurrencyAmount(); }
static int Costs(Kind kind, int id) { return UnlockItemTypeExtensions::GetItemCost(kind, id).Value; }

void Shopper::Buy() {
  BuyCars();
  BuyCarOffers();
  BuyPremiumPass();
  BuyRestOfSeason();
  const std::vector<int> cars = CarsForSale();
  const int nextCar = cars.empty() ? 0 : Costs(Kind::Car, cars.front());
  // The larger of two limits: the unspent share of all earnings, or what is left beyond the price
  // of the next car. With earned 10'000, upgrades_ 2'500, money 4'000 and a next car at 3'500,
  // these are 560 and 500, so 560. With no car left to buy, all money is free.
  int budget = std::max(int(0.3 * earned) + 60 - upgrades_, Money() - nextCar);
  FitParts(budget);
  Upgrade(budget);
  BuyPaints();
}

/// The cheapest first.
std::vector<int> Shopper::CarsForSale() {
  std::vector<int> ids;
  for (const Ref<Car>& car : The::CarBank()->ItemsT()) {
    if (car->data.unlockSource == EUnlockSource::Shop &&
        !UnlockCommonHelper::IsReceived(Kind::Car, car->ID()))
      ids.push_back(car->ID());
  }
  std::ranges::sort(ids, {}, [](int id) { return Costs(Kind::Car, id); });
  return ids;
}

void Shopper::BuyCars() {
  // At most one car in each round. When the game refuses the cheapest, the dearer ones are still
  // tried.
  for (int id : CarsForSale()) {
    if (UnlockCommonHelper::TryPurchaseItem(Kind::Car, id)) return;
  }
}

void Shopper::BuyCarOffers() {
  for (const Ref<Car>& car : The::CarBank()->ItemsT()) {
    if (UnlockCommonHelper::IsReceived(Kind::Car, car->ID())) continue;
    for (const auto& offer : SpecialOffersManager::GetSpecialOffersWithItem(
             Kind::Car, car->ID(), [](const auto& offer) { return offer.IsActive(); })) {
      const auto product = The::StoreProductManager()->GetProduct(offer->Config()->data.productStoreName);
      if (product && product->data.PriceType == EProcuctPriceType::Soft &&
          product->data.PriceAmountInSoft <= Money())
        offer->BuySpecialOffer({});
    }
  }
}

/// Once he has the first premium car; afterwards gems bring money.
void Shopper::BuyPremiumPass() {
  const bool hasPass =
      The::PlayerProfile()->StoreProductsPlayerData().IsNonConsumablePurchased(EProductName::BattlePass);
  // With the pass, gems are kept as long as the shop has a car that he lacks, and are changed for
  // money only after that.
  const EProductName wanted = hasPass ? EProductName::SoftBig : EProductName::BattlePass;
  if (hasPass ? !CarsForSale().empty() : !UnlockCommonHelper::IsReceived(Kind::Car, 4)) return;
  if (The::StoreProductManager()->GetProduct(wanted)->data.PriceAmountInHard <= Gems())
    The::StoreProductManager()->PurchaseProduct(wanted);
}

/// On its last day.
void Shopper::BuyRestOfSeason() {
  const auto season = The::BattlePassManager()->CurrentBattlePassSeason();
  if (!season || season->Stages().IsMaxStage() || season->Time().LeftSeasonTime() > 86'400) return;
  const auto& stages = season->Stages().CurrentBattlePassSeasonStages();
  int price = 0;
  for (size_t i = size_t(season->Stages().NextStageIndex()); i < stages.size(); ++i)
    price += stages[i].UnlockStageCost();
  // All or nothing: the first check wants money for all remaining stages together. Then the price
  // drops to 0, since the old sum would stop the loop halfway: with three stages at 100 and 300 in
  // hand, only 200 are left after the first.
  while (price <= Money() && !season->Stages().IsMaxStage() && season->Stages().TryUnlockNextStage()) {
    price = 0;
  }
}

void Shopper::FitParts(int& budget) {
  for (int car : The::PlayerProfile()->CarDatas().ReceivedIDs()) {
    for (ESpec spec : UpgradeCarHelper::allSpecs) {
      const auto part = UpgradeCarHelper::GetLastAvailableCarDetail(car, spec);
      const int before = Money();
      // A part may take half of the remaining budget at most, which leaves something for Upgrade.
      // From 1'000 a part at 400 is bought, and the next may cost 300.
      if (!part || part->CostCurrency().Value > std::min(before, budget / 2)) continue;
      if (!UpgradeCarHelper::TryApplyDetail(car, part->ID())) continue;
      // Counts what really left the purse.
      budget -= before - Money();
      upgrades_ += before - Money();
    }
  }
}

/// The latest car first, stage by stage.
void Shopper::Upgrade(int& budget) {
  const std::vector<int> cars = The::PlayerProfile()->CarDatas().ReceivedIDs();
  for (int car : std::views::reverse(cars)) {
    while (true) {
      // Tried before each look at the prices, as they are asked anew for every stage.
      UpgradeCarHelper::TryUpgradeTier(car);
      auto price = [car](ESpec spec) { return UpgradeCarHelper::GetSpecUpgradeCost(car, spec); };
      const ESpec cheapest = std::ranges::min(UpgradeCarHelper::allSpecs, {}, price);
      const int cost = price(cheapest);
      if (cost > std::min(budget, Money()) || !UpgradeCarHelper::TryUpgradeSpec(car, cheapest)) break;
      budget -= cost;
      upgrades_ += cost;
    }
    // Older cars get something only when this one has nothing left to upgrade, even if budget
    // remains.
    if (!UpgradeCarHelper::IsCarTierAndSpecsFullyUpgraded(car)) return;
  }
}

void Shopper::BuyPaints() {
  for (Kind kind : {Kind::Skin, Kind::Tire, Kind::Neon}) {
    for (const auto& item : UnlockItemTypeExtensions::GetDataBank(kind)->Items()) {
      const int id = item->ID(), price = Costs(kind, id);
      // One item may cost a quarter of the money in hand, and all paints together a tenth of the
      // earnings. With earned 20'000, paints_ 1'500 and money 1'600, the limits are 400 and 500,
      // so an item at 400 is bought.
      if (UnlockItemTypeExtensions::GetUnlockSource(kind, id) != EUnlockSource::Shop || price > Money() / 4 ||
          paints_ + price > earned / 10)
        continue;
      if (UnlockCommonHelper::TryPurchaseItem(kind, id)) paints_ += price;
    }
  }
}

}  // namespace Ortavia::Velodash
