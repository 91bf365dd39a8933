/*
 * Compares the server's time with the end on each update and raises TimeIsOut once per start.
 */
#include "Sources/game/SpecialOffers/SpecialOfferTimer.h"

#include "Sources/Common/Update/UpdateLayersManager.h"

namespace Ortavia::Velodash {

void SpecialOfferTimer::Start(int64_t endTime) {
  if (std::exchange(_isStarted, true)) return;
  _endTime = endTime;
  AddToUpdate(EUpdateLayer::Common, this);
}
void SpecialOfferTimer::Stop() {
  if (std::exchange(_isStarted, false)) RemoveFromUpdate(EUpdateLayer::Common, this);
}
void SpecialOfferTimer::UpdateObject(float) {
  if (LeftTime() > 0) return;
  // Stopped before the event, so that a handler can start it again; Start ignores a running timer.
  Stop();
  TimeIsOut();
}

}  // namespace Ortavia::Velodash
