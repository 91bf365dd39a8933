#include "Sources/Common/Time/UnixTimeProvider.h"

#include "Sources/Common/Network/BackendHosts.h"
#include "engine/host/Time.h"
#include "engine/json/Value.h"
#include "engine/net/HttpRequest.h"
#include "engine/tasks/Wait.h"

using engine::Time;

namespace Ortavia {

constexpr float ServerTimeRefreshInterval = 60;  // seconds

engine::DateTime TimeProviderExtensions::DateTimeOrUtcNow(const ITimeProvider& provider) {
  return provider.IsTimeReceived() ? provider.DateTime() : Time::UtcNow();
}

int64_t UnixTimeProvider::UnixTime() const {
  return lastTimeFromServer + int64_t(Time::Real()) - lastTimeSinceStartupOfServerTimeUpdate;
}

/// Who fails at the answer is only logged: the others get theirs, and a start goes on.
static void Tell(const engine::Action<bool>& callback, bool isKnown) {
  try {
    callback(isKnown);
  } catch (...) {
    engine::LogException(std::current_exception());
  }
}

void UnixTimeProvider::GetUnixTimeFromServer(const engine::Action<bool>& resultCallback) {
  bool isDue =
      !isTimeReceived_ || float(Time::Real()) - lastTimeOfServerTimeRequest >= ServerTimeRefreshInterval;
  if (!isTimeReceived_) resultCallbackQueue.push_back(resultCallback);
  if (!isUpdating && isDue) Ask().Forget();
  if (isTimeReceived_) Tell(resultCallback, true);
}

/// The time in an answer, or 0.
static int64_t TimestampIn(const std::string& text) {
  try {
    return engine::json::Parse(text)["timestamp"].AsWhole();
  } catch (const engine::json::Error&) {
    return 0;
  }
}

engine::Task<> UnixTimeProvider::Ask() {
  isUpdating = true;
  lastTimeOfServerTimeRequest = float(Time::Real());
  int64_t timestamp = 0;
  std::string host = BackendHosts::Current()->Time();
  if (host.empty()) {
    co_await engine::NextFrame();  // no answer comes inside the question
  } else {
    auto request = engine::New<engine::HttpRequest>("GET", host + "/runtime");
    request->SetTimeout(3);
    try {
      co_await request->Send();
      timestamp = TimestampIn(request->Text());
    } catch (const engine::HttpError&) {  // whoever asked is told, and decides
    }
  }
  isUpdating = false;
  if (timestamp > 0) Take(timestamp);

  // Who asks again from inside an answer is a new caller.
  std::deque<engine::Action<bool>> callbacks = std::exchange(resultCallbackQueue, {});
  for (const engine::Action<bool>& callback : callbacks) Tell(callback, timestamp > 0);
}

void UnixTimeProvider::Take(int64_t timestamp) {
  lastTimeFromServer = timestamp;
  lastTimeSinceStartupOfServerTimeUpdate = int64_t(Time::Real());
  if (std::exchange(isTimeReceived_, true)) return;
  try {
    onTimeReceived_();
  } catch (...) {
    engine::LogException(std::current_exception());
  }
}

}  // namespace Ortavia
