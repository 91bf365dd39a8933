/*
 * Reports when special offers run and how a showing of one ends. A popup that is shown leaves a
 * record in _offerPopupDatas and raises a count in the player's profile. When it is hidden, a
 * skipped one is reported and forgotten at once, while any other waits until the store says
 * whether the purchase succeeded or failed. The screen of car offers has a simpler path: one
 * record in carOffer_, reported when the screen hides. Both measure with totalPlayTime, which
 * AnalyticTimingsService moves forward.
 */
#include "Sources/Analytics/Services/AnalyticSpecialOfferService.h"

#include <algorithm>

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/ProgressionMechanics/Store/IAPProductDefinition.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Strings.h"
#include "engine/sdk/Purchases.h"
#include "packages/base/Runtime/Extensions/BaseExtensions.h"

using namespace Ortavia::Velodash;
using engine::NameOf;
using engine::Ref;

namespace Ortavia::Analytics::Velodash {

AnalyticSpecialOfferService::AnalyticSpecialOfferService(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticSpecialOfferService;
  StoreEvents& store = *The::StoreEvents();
  listens_.To<&Self::HandleSpecialOfferStarted>(store.SpecialOfferStarted, this);
  listens_.To<&Self::HandleSpecialOfferEnded>(store.SpecialOfferEnded, this);
  listens_.To<&Self::HandleSpecialOfferPopupShown>(store.SpecialOfferPopupShown, this);
  listens_.To<&Self::HandleSpecialOfferPopupHidden>(store.SpecialOfferPopupHidden, this);
  listens_.To<&Self::HandleStoreProductPurchased>(store.StoreProductPurchased, this);
  listens_.To<&Self::HandleStoreProductPurchaseFailed>(store.StoreProductPurchaseFailed, this);
  listens_.To<&Self::HandleCarOfferScreenShown>(The::WindowEvents()->CarOfferScreenShown, this);
  listens_.To<&Self::HandleCarOfferScreenHidden>(The::WindowEvents()->CarOfferScreenHidden, this);
}

void AnalyticSpecialOfferService::HandleSpecialOfferStarted(int offerId) {
  Send(EventsIds::OfferActive, {{"offer_id", std::to_string(offerId)}, {"status", "on"}});
}
void AnalyticSpecialOfferService::HandleSpecialOfferEnded(int offerId, ESpecialOfferEndReason) {
  Send(EventsIds::OfferActive, {{"offer_id", std::to_string(offerId)}, {"status", "off"}});
}

// ---- Popups ----

static auto ShownOf(std::vector<SpecialOfferData>& offers, int offerId) {
  return std::ranges::find(offers, offerId, &SpecialOfferData::id);
}

void AnalyticSpecialOfferService::HandleSpecialOfferPopupShown(int offerId, EPopupShowingContexts context,
                                                               bool isManual) {
  // A popup shown again before its report is ignored, so the first context and opening time stand
  // and the count goes up once.
  if (_offerPopupDatas.contains(offerId)) return;
  const Ref<SpecialOfferImplementationBase> offer = The::SpecialOffersManager()->GetOffer(offerId);
  // Nothing is stored or counted unless offer, config and product are all found.
  if (!offer || !offer->Config()) return;
  const auto product = The::StoreProductManager()->GetProduct(offer->Config()->data.productStoreName);
  if (!product) return;
  _offerPopupDatas[offerId] = {context, isManual, Profile().totalPlayTime, product->Id()};
  std::vector<SpecialOfferData>& offers = Profile().specialOfferDatas;
  auto shown = ShownOf(offers, offerId);
  // shown is end() here, so the new entry is appended. The iterator that insert returns must be
  // taken, as growing the vector may make the old one invalid.
  if (shown == offers.end()) shown = offers.insert(shown, {.id = offerId});
  ++shown->showCount;
}

void AnalyticSpecialOfferService::HandleSpecialOfferPopupHidden(int offerId,
                                                                ESpecialOfferPopupCloseStatus status) {
  const auto popup = _offerPopupDatas.find(offerId);
  if (popup == _offerPopupDatas.end()) return;
  if (status == ESpecialOfferPopupCloseStatus::Skip) return SendOfferViewResult(offerId, "None");
  // Keeps the record for EndPurchase, which looks for this mark. The popup must therefore be
  // hidden before the store's answer arrives for the result to be reported.
  popup->second.isBeingBought = true;
}

// Leads from the sold product to its offer and reports only if that offer has a popup marked as
// being bought; other purchases pass without an event.
void AnalyticSpecialOfferService::EndPurchase(const SoldProduct& sold, const char* result) {
  if (_offerPopupDatas.empty()) return;
  const Ref<IAPProductDefinition> product = The::StoreProductManager()->GetProduct(sold.id);
  const auto popup = product ? _offerPopupDatas.find(product->SpecialOfferID()) : _offerPopupDatas.end();
  if (popup != _offerPopupDatas.end() && popup->second.isBeingBought)
    SendOfferViewResult(product->SpecialOfferID(), result);
}

void AnalyticSpecialOfferService::SendOfferViewResult(int offerId, const char* result) {
  // Both callers have just found the offer in the map; at() would throw for an offer without a
  // record.
  const ShowOfferPopupData& popup = _offerPopupDatas.at(offerId);
  std::vector<SpecialOfferData>& offers = Profile().specialOfferDatas;
  const auto shown = ShownOf(offers, offerId);
  if (shown == offers.end()) return;
  // An offer opened at 500.0 of play time and answered at 512.5 sends a time_till_action of 12.5.
  // The counter already includes this showing.
  Send(EventsIds::OfferView, {{"offer_id", offerId},
                              {"popup_counter", shown->showCount},
                              {"product_id", popup.ProductID},
                              {"result", result},
                              {"open_type", popup.OpenedManual ? "Manual" : "Auto"},
                              {"purchase_placement", NameOf(popup.ShowingContext)},
                              {"time_till_action", float(Profile().totalPlayTime - popup.OpenedTime)}});
  // Must come after the event: popup is a reference into this record and is read above.
  _offerPopupDatas.erase(offerId);
}

// ---- The screen that offers cars ----

static std::string ProductOf(int carId) {
  const Ref<Car> car = The::CarBank()->GetItemT(carId);
  const auto name = RiruzuraVozav::Base::StringExtension::SanitizeAsIdentifier(car ? car->data.carName : "");
  // When no identifier can be made from the name, the id takes its place, so car 17 ends in ".17".
  return "com.ortavia.velodash.caroffer_soft." + name.value_or(std::to_string(carId));
}
void AnalyticSpecialOfferService::HandleCarOfferScreenShown(const std::vector<int>& carIds,
                                                            const std::string& trigger) {
  std::vector<std::string> products;
  for (int id : carIds) products.push_back(ProductOf(id));
  // Showing again before hiding replaces the record, and only the last one is reported.
  carOffer_ = {engine::Join(products, ","), trigger, Profile().totalPlayTime};
}
void AnalyticSpecialOfferService::HandleCarOfferScreenHidden(bool purchased) {
  // Empties carOffer_ before anything is sent, so a second hide, or one without a show, reports
  // nothing.
  const std::optional<CarOffer> offer = std::exchange(carOffer_, std::nullopt);
  if (!offer) return;
  // -1 fills the two fields that only special offers have.
  Send(EventsIds::OfferView, {{"offer_id", -1},
                              {"popup_counter", -1},
                              {"product_id", offer->productIds},
                              {"result", purchased ? "Successful" : "None"},
                              {"open_type", "Auto"},
                              {"purchase_placement", offer->trigger},
                              {"time_till_action", float(Profile().totalPlayTime - offer->openedTime)},
                              {"trigger", offer->trigger}});
}

}  // namespace Ortavia::Analytics::Velodash
