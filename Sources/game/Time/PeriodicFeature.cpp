/*
 * Drives a feature by periods of server time. Each request ends in `OnServerTime`, which begins or
 * resumes a period and, once the start screen has shown, joins the updates and reports the sync.
 * From then on `UpdateObject` looks for the end of the period.
 */
#include "Sources/game/Time/PeriodicFeature.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"

namespace Ortavia::Velodash {

static constexpr float checkInterval = 0.2f;  // seconds

PeriodicFeature::PeriodicFeature(engine::Ref<UnixTimeProvider> unixTimeProvider)
    : unixTimeProvider_(std::move(unixTimeProvider)) {}

void PeriodicFeature::Begin() {
  AskForTime();
  listens_.To<&PeriodicFeature::OnStartScreenShowing>(The::ApplicationEvents()->StartScreenShowing, this);
  listens_.To<&PeriodicFeature::OnStartScreenShowing>(The::ApplicationEvents()->StartScreenReceivedTime,
                                                      this);
}
void PeriodicFeature::Dispose() {
  isDisposed_ = true;
  listens_.Clear();
  if (std::exchange(isAddedToUpdate_, false)) RemoveFromUpdate(EUpdateLayer::Common, this);
}

bool PeriodicFeature::IsTimeReceived() const { return unixTimeProvider_->IsTimeReceived(); }
int64_t PeriodicFeature::CurrentTime() const { return unixTimeProvider_->UnixTime(); }

void PeriodicFeature::OnStartScreenShowing() {
  wasOnStartScreen_ = true;
  if (!isAsking_) AskForTime();
}
void PeriodicFeature::AskForTime() {
  // Set before the call, because a known time answers within it and clears the flag there; set
  // afterwards, it would stay true and block later requests.
  isAsking_ = true;
  unixTimeProvider_->GetUnixTimeFromServer(engine::Bind<&PeriodicFeature::OnServerTime>(this));
}
void PeriodicFeature::OnServerTime(bool isKnown) {
  isAsking_ = false;
  // An unknown time changes nothing more, so the next start screen asks again.
  if (isDisposed_ || !isKnown) return;
  if (!BeginPeriodIfOver() && !isInitialized_) ResumePeriod();
  isInitialized_ = true;
  // An answer that comes before the start screen only settles the period.
  if (!wasOnStartScreen_) return;
  if (!isAddedToUpdate_ && IsAvailable()) {
    AddToUpdate(EUpdateLayer::Common, this);
    isAddedToUpdate_ = true;
  }
  isTimeInSync_ = true;
  OnTimeWasSynced();
}

void PeriodicFeature::UpdateObject(float deltaTime) {
  sinceLastCheck_ += deltaTime;
  if (sinceLastCheck_ < checkInterval) return;
  // Subtracting keeps the remainder: 0.25 s leaves 0.05 s towards the next check.
  sinceLastCheck_ -= checkInterval;
  BeginPeriodIfOver();
}
// For a length of 86400, both 0 and 200000 seconds left begin a new period, while 100000 stays,
// being under 172800.
bool PeriodicFeature::BeginPeriodIfOver() {
  // One that began far ahead did so by a clock that was wrong, and would last until then.
  const bool isOver = IsAvailable() && (TimeLeft() < 1 || TimeLeft() > 2 * PeriodLength());
  if (isOver) BeginPeriod(CurrentTime());
  return isOver;
}

}  // namespace Ortavia::Velodash
