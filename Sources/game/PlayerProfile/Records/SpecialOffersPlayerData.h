// Which special offers the player has seen, and when.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// All times in Unix seconds. Whoever changes something marks the profile for saving.
class SpecialOffersPlayerData {
 public:
  struct SpecialOfferData {
    int offerID = 0;
    int64_t startTime = 0;              // of the last run
    bool isOffertWasPresented = false;  // its popup was seen in this run
    int64_t lastSetEndTime = 0;         // 0 during a run
    int skippedOfferCount = 0;          // runs that ended without a purchase
    bool offerStarted = false;          // it runs
    bool offerBought = false;           // the last run ended so
    bool notViewedInStore = false;
    int64_t activationTime = 0;  // these three of older saves
    bool offerActivated = false;
    bool offerTimeStarted = false;
    bool WasTheOfferActiveAtLeastOnce() const { return offerStarted || offerBought || skippedOfferCount > 0; }
    REFLECTED(SpecialOfferData);
  };

  /// Null for an offer that never started. Only until the next one does.
  const SpecialOfferData* GetSpecialOfferPlayerData(int offerID) const;

  void SetSpecialOfferStarted(int offerID, int64_t startTime, bool isInStore = false);
  void SetSpecialOfferBought(int offerID, int64_t endTime);
  void SetSpecialOfferSkipped(int offerID, int64_t lastSetEndTime, bool stopOffer);
  void SetSpecialOfferWasPresentedState(int offerID);
  void SetSpecialOffersInStoreViewed();
  bool IsAnyNotViewedSpecialOffersInStore() const;

  std::vector<SpecialOfferData> specialOffersPlayerData;  // at most one an offer

 private:
  SpecialOfferData* Find(int offerID);
  SpecialOfferData& FindOrAdd(int offerID);
  REFLECTED(SpecialOffersPlayerData);
};

}  // namespace Ortavia::Velodash
