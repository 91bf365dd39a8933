// The server's time for events that depend on it.
#pragma once

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "engine/tasks/Cancel.h"

namespace Ortavia::Velodash {

/// Asks once a second until there is a time, while the device is online.
class SecureTimeProvider final : public engine::Object, public ITimeProvider {
 public:
  explicit SecureTimeProvider(engine::Ref<UnixTimeProvider> targetProvider)
      : _targetProvider(std::move(targetProvider)) {
    Monitor(_cancellationTokenSource.Token()).Forget();
  }
  int64_t UnixTime() const override { return _targetProvider->UnixTime(); }
  engine::DateTime DateTime() const override { return _targetProvider->DateTime(); }
  bool IsTimeReceived() const override { return _targetProvider->IsTimeReceived(); }
  engine::Event<>& OnTimeReceived() override { return _targetProvider->OnTimeReceived(); }
  void Dispose() { _cancellationTokenSource.Cancel(); }

 private:
  engine::Task<> Monitor(engine::CancelToken token);

  const engine::Ref<UnixTimeProvider> _targetProvider;
  engine::CancelSource _cancellationTokenSource;
};

}  // namespace Ortavia::Velodash
