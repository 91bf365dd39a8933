// The words of the special offers, as configs and saves number them.
#pragma once

namespace Ortavia::Velodash {

/// It chooses the offer's class and its popup.
enum class ESpecialOfferType : int {
  RireredaCar = 0,
  PaintsPack = 1,
  Money = 2,
  Boosters = 3,
  GenericCar = 4,
  NoAds = 5,
  AdsSkipTickets = 6,
  MonthlyEventCarSpecialOffer = 7,
  NoAdsSmall = 8,
  NoAdsSpecial = 9,
};

enum class ESpecialOfferEndReason : int { Bought = 0, TimeOut = 1, Stopped = 2, Disabled = 3 };
enum class ESpecialOfferPopupCloseStatus : int { Skip = 0, Buy = 1 };

/// How a run ended.
enum class ESpecialOfferRepeatConditions : int { Never = 0, WhenBought = 1, WhenSkipped = 2 };
constexpr ESpecialOfferRepeatConditions operator|(ESpecialOfferRepeatConditions a,
                                                  ESpecialOfferRepeatConditions b) {
  return ESpecialOfferRepeatConditions(int(a) | int(b));
}
constexpr bool Has(ESpecialOfferRepeatConditions conditions, ESpecialOfferRepeatConditions one) {
  return (int(conditions) & int(one)) != 0;
}

enum class ESpecialOffersStartOrder : int { Independent = 0, Consequent = 1, ConsequentClamped = 2 };

/// The place of an offer's card in the store.
enum class ESpecialOfferStoreItemSlot : int { Slot1 = 0, Slot2 = 1, Slot3 = 2, Slot4 = 3, Slot5 = 4 };

}  // namespace Ortavia::Velodash
