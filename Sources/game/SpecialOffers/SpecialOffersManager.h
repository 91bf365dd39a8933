// The special offers as the rest of the game asks for them.
#pragma once

#include <vector>

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Callback.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

enum class EPopupShowingContexts : int;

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

class SpecialOffer : public engine::Object {
 public:
  bool IsStarted() const { return NOT_BUILT, false; }
  bool IsHiddenAvailable() const { return NOT_BUILT, false; }
  bool IsActive() const { return NOT_BUILT, false; }
  void ShowSpecialOfferPopup(EPopupShowingContexts, const engine::Action<>& /*onCompleted*/,
                             bool /*manual*/) {
    NOT_BUILT;
  }
};

class SpecialOffersManager : public engine::Object {
 public:
  /// Unset unless it runs.
  engine::Ref<SpecialOffer> GetOffer(ESpecialOfferType) const { return NOT_BUILT, nullptr; }
  /// Running or not. The cosmetics that come with a car count too.
  std::vector<engine::Ref<SpecialOffer>> GetOffersWithItem(EUnlockableItemType, int) const {
    return NOT_BUILT, std::vector<engine::Ref<SpecialOffer>>();
  }
};

SERVICE(SpecialOffersManager, SpecialOffersManager);

}  // namespace Ortavia::Velodash
