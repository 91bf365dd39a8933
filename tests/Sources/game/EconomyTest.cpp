// Whether money has a purpose: what a new player can buy after each of his races.
#include <gtest/gtest.h>

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Customization/CarSkinsBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using Kind = EUnlockableItemType;

namespace {

/// The player of docs/economy.md: the next car as soon as it can be had; until then a third of all money for
/// the cars that there are, and a tenth for paints. At first he never leaves without anything.
class Shopper {
 public:
  std::string Buy(bool atLeastSomething) {
    const int money = Money();
    earned_ += money - left_;
    std::string bought;
    for (int id : ForSale()) {
      if (Costs(Kind::Car, id) > Money()) break;
      if (UnlockCommonHelper::TryPurchaseItem(Kind::Car, id)) bought += "car ";
    }
    while (UpgradeCheapest(earned_ / 3 + 60 - upgrades_)) bought += "upgrade ";
    for (const auto& skin : The::CarSkinsBank()->ItemsT()) {
      const int price = Costs(Kind::Skin, skin->ID());
      if (skin->data.unlockSource != EUnlockSource::Shop || price > Money() / 4 ||
          paints_ + price > earned_ / 10)
        continue;
      if (!UnlockCommonHelper::TryPurchaseItem(Kind::Skin, skin->ID())) continue;
      paints_ += price;
      bought += "paint ";
    }
    if (bought.empty() && atLeastSomething && UpgradeCheapest(Money())) bought += "upgrade ";
    left_ = Money();
    return bought;
  }

 private:
  static int Money() { return The::PlayerProfile()->CurrencyAmount(); }
  static int Costs(Kind kind, int id) { return UnlockItemTypeExtensions::GetItemCost(kind, id).Value; }
  /// Cars for money alone, the cheapest first.
  static std::vector<int> ForSale() {
    std::vector<int> ids;
    for (const auto& car : The::CarBank()->ItemsT()) {
      if (car->data.unlockSource == EUnlockSource::Shop && car->data.costPremium == 0 &&
          !UnlockCommonHelper::IsReceived(Kind::Car, car->ID()))
        ids.push_back(car->ID());
    }
    std::ranges::sort(ids, {}, [](int id) { return Costs(Kind::Car, id); });
    return ids;
  }
  bool UpgradeCheapest(int budget) {
    const int car = The::PlayerProfile()->SelectedCarID();
    UpgradeCarHelper::TryUpgradeTier(car);
    const ESpec cheapest = std::ranges::min(UpgradeCarHelper::allSpecs, {}, [car](ESpec spec) {
      return UpgradeCarHelper::GetSpecUpgradeCost(car, spec);
    });
    const int price = UpgradeCarHelper::GetSpecUpgradeCost(car, cheapest);
    if (price > budget || !UpgradeCarHelper::TryUpgradeSpec(car, cheapest)) return false;
    upgrades_ += price;
    return true;
  }

  int earned_ = 0, left_ = 0, upgrades_ = 0, paints_ = 0;
};

}  // namespace

TEST(EconomyTest, EachOfTheFirstRacesBuysSomethingAndSoonACar) {
  RaceGame game{{}};
  Shopper player;
  int races = 0;
  for (std::string bought; bought.find("car") == std::string::npos && races < 20;) {
    game.PlayLevel();
    ++races;
    bought = player.Buy(races <= 10);
    if (races <= 10) EXPECT_NE(bought, "") << "after race " << races;
  }
  EXPECT_GE(races, 10) << "a car must be a goal";
  EXPECT_LE(races, 16) << "by races alone; what else pays comes on top";
}
