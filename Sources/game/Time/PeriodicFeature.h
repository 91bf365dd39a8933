// A feature that has something new whenever its time is over.
#pragma once

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia {
class UnixTimeProvider;
}

namespace Ortavia::Velodash {

/// The server's clock decides, and nothing happens before it has answered. A period begins when the feature
/// finds that the one before is over: whoever comes back after days gets one new one.
class PeriodicFeature : public engine::Object, public ::IUpdatable {
 public:
  /// Once, when the feature is in its place: a time that is known already answers within this call.
  void Begin();
  virtual void Dispose();

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;

 protected:
  explicit PeriodicFeature(engine::Ref<UnixTimeProvider> unixTimeProvider);

  /// The player has come far enough.
  virtual bool IsAvailable() const = 0;
  // In seconds; 0 or less are left when it is over.
  virtual int64_t PeriodLength() const = 0;
  virtual int64_t TimeLeft() const = 0;
  virtual void BeginPeriod(int64_t currentTime) = 0;
  /// Once, when the time is known and the period of the last game still lasts.
  virtual void ResumePeriod() {}
  /// At each start screen.
  virtual void OnTimeWasSynced() = 0;

  bool IsTimeReceived() const;
  int64_t CurrentTime() const;  // Unix seconds
  /// The start screen has been there with a known time.
  bool IsTimeInSync() const { return isTimeInSync_; }

 private:
  bool BeginPeriodIfOver();
  void AskForTime();
  void OnStartScreenShowing();
  void OnServerTime(bool isKnown);

  const engine::Ref<UnixTimeProvider> unixTimeProvider_;
  float sinceLastCheck_ = 0;
  bool isInitialized_ = false, isAsking_ = false, wasOnStartScreen_ = false, isAddedToUpdate_ = false;
  bool isTimeInSync_ = false, isDisposed_ = false;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
