/*
 * Follows special offers by ID as they are started, presented, skipped or bought. Starting or
 * buying adds a record when there is none, while skipping and presenting need one that exists. A
 * record outlives its offer, so a later start uses it again. The methods that change an offer's
 * state save the profile themselves.
 */
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/core/Format.h"

namespace Ortavia::Velodash {

using Data = SpecialOffersPlayerData;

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

const Data::SpecialOfferData* Data::GetSpecialOfferPlayerData(int offerID) const {
  auto found = std::ranges::find(specialOffersPlayerData, offerID, &SpecialOfferData::offerID);
  return found == specialOffersPlayerData.end() ? nullptr : &*found;
}
Data::SpecialOfferData* Data::Find(int offerID) {
  // The cast only takes off the const that the shared lookup added; Find itself is not const, so
  // the record may be changed.
  return const_cast<SpecialOfferData*>(GetSpecialOfferPlayerData(offerID));
}
// Adding a record may move the others, so pointers taken before are then invalid.
Data::SpecialOfferData& Data::FindOrAdd(int offerID) {
  if (SpecialOfferData* found = Find(offerID)) return *found;
  return specialOffersPlayerData.emplace_back(SpecialOfferData{.offerID = offerID});
}

void Data::SetSpecialOfferStarted(int offerID, int64_t startTime, bool isInStore) {
  SpecialOfferData& offer = FindOrAdd(offerID);
  offer.startTime = startTime;
  // A restart clears the end time and the bought and presented flags of the last run, but
  // skippedOfferCount carries on.
  offer.lastSetEndTime = 0;
  offer.offerStarted = true;
  offer.offerBought = offer.isOffertWasPresented = false;
  if (isInStore) offer.notViewedInStore = true;
  The::PlayerProfile()->Save();
}
void Data::SetSpecialOfferBought(int offerID, int64_t endTime) {
  SpecialOfferData& offer = FindOrAdd(offerID);
  // An offer bought without a known start takes the end time for both: with an endTime of 500,
  // startTime is 500 too.
  if (offer.startTime == 0) offer.startTime = endTime;
  offer.lastSetEndTime = endTime;
  offer.offerStarted = offer.notViewedInStore = false;
  offer.offerBought = true;
  The::PlayerProfile()->Save();
}
void Data::SetSpecialOfferSkipped(int offerID, int64_t lastSetEndTime, bool stopOffer) {
  SpecialOfferData* offer = Find(offerID);
  if (!offer) return engine::LogError(engine::Format("SpecialOffer {0} has not been started", offerID));
  ++offer->skippedOfferCount;
  if (offer->startTime == 0) offer->startTime = lastSetEndTime;
  offer->lastSetEndTime = lastSetEndTime;
  // Without stopOffer the offer goes on running, and only its skip count and end time have
  // changed.
  offer->offerStarted = !stopOffer;
  The::PlayerProfile()->Save();
}
void Data::SetSpecialOfferWasPresentedState(int offerID) {
  SpecialOfferData* offer = Find(offerID);
  // Unlike skipping, an unknown offer is passed over without a log.
  if (!offer) return;
  offer->isOffertWasPresented = true;
  The::PlayerProfile()->Save();
}

void Data::SetSpecialOffersInStoreViewed() {
  for (SpecialOfferData& offer : specialOffersPlayerData) offer.notViewedInStore = false;
  The::PlayerProfile()->Save();
}
bool Data::IsAnyNotViewedSpecialOffersInStore() const {
  return std::ranges::any_of(specialOffersPlayerData, [](const SpecialOfferData& offer) {
    // Both flags are needed: skipping with stopOffer ends an offer but leaves notViewedInStore
    // set.
    return offer.offerStarted && offer.notViewedInStore;
  });
}

}  // namespace Ortavia::Velodash
