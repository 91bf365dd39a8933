// The server's time, asked for when somebody needs it.
#pragma once

#include <deque>
#include <optional>
#include <string>

#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/Common/Time/ITimeProvider.h"
#include "engine/tasks/Task.h"

namespace Ortavia {

/// Goes on by itself between two answers. With a time it asks again at most once a minute.
class UnixTimeProvider : public ::Singleton<UnixTimeProvider>, public ITimeProvider {
 public:
  int64_t UnixTime() const override;
  engine::DateTime DateTime() const override { return engine::DateTime::FromUnixSeconds(UnixTime()); }
  bool IsTimeReceived() const override { return isTimeReceived_; }
  engine::Event<>& OnTimeReceived() override { return onTimeReceived_; }  // once

  /// Answers true as soon as there is a time, and false when the server can't be asked.
  void GetUnixTimeFromServer(const engine::Action<bool>& resultCallback);

 private:
  engine::Task<> Ask();
  void Take(int64_t timestamp);

  std::deque<engine::Action<bool>> resultCallbackQueue;
  int64_t lastTimeFromServer = 0;                      // seconds since 1970
  int64_t lastTimeSinceStartupOfServerTimeUpdate = 0;  // in whole seconds
  float lastTimeOfServerTimeRequest = 0;
  bool isUpdating = false, isTimeReceived_ = false;
  engine::Event<> onTimeReceived_;
};

}  // namespace Ortavia
