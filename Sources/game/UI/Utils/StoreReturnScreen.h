// What the store opens at, and where it leads back to.
#pragma once

namespace Ortavia::Velodash {

enum class StoreReturnScreen : int {
  None = 0,
  Garage = 1,
  CarUpgrade = 2,
  MonthlyEvent = 3,
  CarUpgradeInPitstopMode = 100,
  CarUpgradeInGarageMode = 101
};

enum class StoreScreenTab : int { Regular = 0, Offers = 1 };

enum class StorePanelScrollPosition : int {
  None = 0,
  CurrencyOffer = 1,
  NitroOffer = 2,
  ShieldOffer = 3,
  SocialNetworks = 4,
  Gems = 5
};

enum class StoreOpenType : int { None = 0, CurrencyIndicator = 1 };

struct StoreReturnScreenHelper {
  /// The upgrades are one screen with two modes, and the store must lead back to the same one.
  static StoreReturnScreen ResolveReturnScreen(StoreReturnScreen origin);
};

}  // namespace Ortavia::Velodash
