// What happens in the store and to special offers.
#pragma once

#include <string>

#include "Sources/game/Services/Events/EventArea.h"

namespace engine::sdk {
struct SoldProduct;
}

namespace Ortavia::Velodash {

enum class EPopupShowingContexts : int;
enum class ESpecialOfferEndReason : int;
enum class ESpecialOfferPopupCloseStatus : int;
class IAPProductDefinition;

struct StoreEvents {
  GameEvent<int, EPopupShowingContexts, bool> SpecialOfferPopupShown;     // id, context, manual
  GameEvent<int, ESpecialOfferPopupCloseStatus> SpecialOfferPopupHidden;  // offerId, status
  GameEvent<int> SpecialOfferStarted;                                     // specialOfferID
  GameEvent<int, ESpecialOfferEndReason> SpecialOfferEnded;          // specialOfferID, specialOfferEndReason
  GameEvent<const engine::sdk::SoldProduct&> StoreProductPurchased;  // product
  GameEvent<const engine::sdk::SoldProduct&, const std::string&>
      StoreValidatedProductPurchased;                                           // product, orderId
  GameEvent<const engine::sdk::SoldProduct&> StoreProductPurchaseFailed;        // product
  GameEvent<const engine::Ref<IAPProductDefinition>&> StoreProductPrePurchase;  // productDefinition
};

EVENT_AREA(StoreEvents);

}  // namespace Ortavia::Velodash
