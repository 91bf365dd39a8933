// What a garage does about an item that the player lacks.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Values/Currency.h"
#include "engine/core/Callback.h"

namespace Ortavia::Velodash {

enum class EAdPlacementType : int;

/// An item for sale, at the price and in the place of what is really sold.
struct GarageOffer {
  /// What comes with the car of an offer stands for that car.
  static GarageOffer Of(EUnlockableItemType itemType, int itemId);

  EUnlockableItemType itemType{};
  int itemId = 0;
  bool operator==(const GarageOffer&) const = default;

  Currency Cost() const;
  int PremiumCost() const;  // in gems, on top
  int AdWatches() const;
  bool IsReceived() const;

  /// False when it is too dear.
  bool TryPurchase() const;
  /// Asks before. Nothing happens without a season.
  void PurchaseInSeason(const engine::Action<bool>& onResult) const;
  /// Offers a way to what is missing, if it is something that can be had.
  void TellShortage() const;
  /// So many more were watched for it, or spared by tickets.
  void CountAds(int ads) const;

  /// Whether whoever gives the item does so now.
  bool IsGivenNow() const;
  void GoWhereItIsGiven() const;

  /// A screen changes, or a popup lies over the garage: then nothing is bought.
  static bool IsGarageCovered();
  /// Of the ads that pay for such items.
  static EAdPlacementType AdPlacement(EUnlockableItemType itemType);
};

}  // namespace Ortavia::Velodash
