// Waits for a moment of the server's time.
#pragma once

#include "Sources/Common/Time/ITimeProvider.h"
#include "Sources/Common/Update/IUpdatable.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class SpecialOfferTimer final : public engine::Object, public ::IUpdatable {
 public:
  engine::Event<> TimeIsOut;

  explicit SpecialOfferTimer(engine::Ref<ITimeProvider> unixTimeProvider)
      : _unixTimeProvider(std::move(unixTimeProvider)) {}
  /// Until that Unix time. Nothing while it runs.
  void Start(int64_t endTime);
  void Stop();
  bool IsStarted() const { return _isStarted; }
  /// In seconds. A stopped one goes on counting.
  int64_t LeftTime() const { return _endTime - _unixTimeProvider->UnixTime(); }

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;

 private:
  const engine::Ref<ITimeProvider> _unixTimeProvider;
  int64_t _endTime = 0;
  bool _isStarted = false;
};

}  // namespace Ortavia::Velodash
