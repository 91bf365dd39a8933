/*
 * Registers the fields of an offer's record, and the list that holds these records, with
 * reflection. The names here must match the members of the structs.
 */
#include "Sources/game/SpecialOffers/SpecialOffersPlayerData.h"

namespace Ortavia::Velodash {

REFLECT(SpecialOffersPlayerData::SpecialOfferData) {
  FIELD(offerID);
  FIELD(startTime);
  FIELD(isOffertWasPresented);
  FIELD(lastSetEndTime);
  FIELD(skippedOfferCount);
  FIELD(offerStarted);
  FIELD(offerBought);
  FIELD(notViewedInStore);
  FIELD(activationTime);
  FIELD(offerActivated);
  FIELD(offerTimeStarted);
}
REFLECT(SpecialOffersPlayerData) { FIELD(specialOffersPlayerData); }

}  // namespace Ortavia::Velodash
