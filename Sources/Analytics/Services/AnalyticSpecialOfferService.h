// Which offers run, how long the player looks at them, and whether he buys.
#pragma once

#include <map>
#include <optional>

#include "Sources/Analytics/Services/EventService.h"
#include "Sources/game/Services/Events/StoreEvents.h"

namespace Ortavia::Analytics::Velodash {

class AnalyticSpecialOfferService final : public EventService {
 public:
  explicit AnalyticSpecialOfferService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  using EPopupShowingContexts = Ortavia::Velodash::EPopupShowingContexts;
  using SoldProduct = engine::sdk::SoldProduct;
  // One showing of a popup, from its opening until its result is sent.
  struct ShowOfferPopupData {
    EPopupShowingContexts ShowingContext;
    bool OpenedManual;
    double OpenedTime;  // in play time
    // Copied at opening, so the report names the product the popup was opened with, even if the
    // offer's product changes meanwhile.
    std::string ProductID;
    // Set when the popup closes with a status other than Skip; only then does a purchase result
    // count for it.
    bool isBeingBought = false;
  };
  struct CarOffer {
    // productIds holds one product name for each car on the screen, joined by commas.
    std::string productIds, trigger;
    double openedTime;  // in play time
  };
  void HandleSpecialOfferStarted(int offerId);
  void HandleSpecialOfferEnded(int offerId, Ortavia::Velodash::ESpecialOfferEndReason);
  void HandleSpecialOfferPopupShown(int offerId, EPopupShowingContexts context, bool isManual);
  void HandleSpecialOfferPopupHidden(int offerId, Ortavia::Velodash::ESpecialOfferPopupCloseStatus status);
  void HandleStoreProductPurchased(const SoldProduct& product) { EndPurchase(product, "Sucessful"); }
  void HandleStoreProductPurchaseFailed(const SoldProduct& product) { EndPurchase(product, "Failed"); }
  void EndPurchase(const SoldProduct& product, const char* result);
  // Needs a record in _offerPopupDatas, and removes it once the event is sent.
  void SendOfferViewResult(int offerId, const char* result);
  void HandleCarOfferScreenShown(const std::vector<int>& carIds, const std::string& trigger);
  void HandleCarOfferScreenHidden(bool purchased);

  std::map<int, ShowOfferPopupData> _offerPopupDatas;  // shown and not reported yet, by offer
  std::optional<CarOffer> carOffer_;                   // on the screen
};

}  // namespace Ortavia::Analytics::Velodash
