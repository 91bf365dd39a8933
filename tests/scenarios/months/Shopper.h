// What the players of docs/economy.md buy.
#pragma once

#include <vector>

#include "Sources/game/Data/ItemEnumerations.h"

namespace Ortavia::Velodash {

/// The next car as soon as he can have it. Until then a third of all money goes into the cars that he has,
/// and a tenth into paints.
class Shopper {
 public:
  void Buy();

  int earned = 0;  // money, ever: whoever hears of it counts it

 private:
  static int Money();
  static int Gems();
  static std::vector<int> CarsForSale();
  void BuyCars();
  void BuyCarOffers();
  void BuyPremiumPass();
  void BuyRestOfSeason();
  void FitParts(int& budget);
  void Upgrade(int& budget);
  void BuyPaints();

  int upgrades_ = 0, paints_ = 0;  // money spent on them
};

}  // namespace Ortavia::Velodash
