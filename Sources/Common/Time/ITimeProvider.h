// The time that the player can't change.
#pragma once

#include "engine/core/Callback.h"
#include "engine/core/DateTime.h"

namespace Ortavia {

class ITimeProvider {
 public:
  /// In seconds. No date at all before IsTimeReceived.
  virtual int64_t UnixTime() const = 0;
  virtual engine::DateTime DateTime() const = 0;
  virtual bool IsTimeReceived() const = 0;
  virtual engine::Event<>& OnTimeReceived() = 0;

 protected:
  ~ITimeProvider() = default;
};

struct TimeProviderExtensions {
  /// The device's clock until the server has answered.
  static engine::DateTime DateTimeOrUtcNow(const ITimeProvider& provider);
};

}  // namespace Ortavia
