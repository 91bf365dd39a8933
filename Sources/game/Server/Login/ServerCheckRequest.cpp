/*
 * Fetches the state of one server and turns it into a yes or no and a time to wait. ConnectAsync
 * keeps the answer in response_, which the other methods read. Failures of the connection or the
 * parsing are only logged, and without an answer there is no maintenance and no time remaining.
 */
#include "Sources/game/Server/Login/ServerCheckRequest.h"

#include "Sources/Common/Network/NetworkExtensions.h"
#include "Sources/NetClient/ServerTime.h"
#include "engine/core/Format.h"

using namespace engine;
using VQ::Remote::ServerTime;

namespace Ortavia::Velodash {

// In seconds: the end may be unknown, or moved meanwhile.
constexpr int shortestWait = 10, longestWait = 3600;

REFLECT(ServerCheckResponseModel) {
  FIELD(WorkStatus).InJson("Status");
  FIELD(NextStartDownTimeSec).InJson("NextStartDownTime");
  FIELD(NextEndDownTimeSec).InJson("NextEndDownTime");
}

ServerCheckRequest::ServerCheckRequest(Ref<ILogger> logger, std::string_view serverId,
                                       ServerConfig::ServerCheckRequestData settings)
    : BaseUnityJsonWebRequest(std::move(logger)),
      _settings(std::move(settings)),
      address_(_settings.MetaServerPathPrefix + NetworkExtensions::EscapeParameter(serverId)) {}

Task<bool> ServerCheckRequest::ConnectAsync() {
  std::string error;
  try {
    const Ref<HttpRequest> request = co_await JsonWebRequestAsync("GET", address_, {}, _settings.TimeoutMs);
    TryLogRequest(request, false);
    auto response = BaseParseResponse<ServerCheckResponseModel>(*request);
    response_ = response.result;
    error = response.error;
  } catch (const HttpError& failure) {
    error = failure.Message();
  } catch (const json::Error& failure) {
    error = failure.Message();
  }
  if (!error.empty()) Logger()->Warning(Format("ServerCheckRequest.ConnectAsync failed: {0}", error));
  co_return response_.has_value();
}

bool ServerCheckRequest::IsServerInMaintenance() const {
  if (!response_) return false;
  // A status other than 0 decides alone, whatever the announced times are.
  if (response_->WorkStatus != 0) return true;
  const int64_t from = response_->NextStartDownTimeSec, until = response_->NextEndDownTimeSec;
  const int64_t now = ServerTime::GetPlainUnixTimeSec(), offset = _settings.DownTimeOffsetSec;
  // The offset widens the window on both sides: with 5, a downtime from 1000 to 2000 holds from
  // 995 to 2005, both included. If either end is 0, no window counts.
  return from > 0 && until > 0 && now + offset >= from && until + offset >= now;
}

int ServerCheckRequest::GetServerMaintenanceRemainingTimeSec() const {
  if (!response_) return 0;
  const int64_t end = response_->NextEndDownTimeSec + _settings.DownTimeOffsetSec;
  // Clamped in 64 bits before the cast to int. An unknown or past end gives 0, and one a day away
  // gives 3600.
  return int(std::clamp<int64_t>(end - ServerTime::GetPlainUnixTimeSec(), 0, longestWait));
}

Task<> ServerCheckRequest::WaitServerMaintenance() {
  // A closed server without a known end has 0 seconds remaining; the lower bound keeps the
  // caller's loop from asking again at once.
  const int seconds = std::max(shortestWait, GetServerMaintenanceRemainingTimeSec());
  Logger()->Warning(Format("server in Maintenance for next {0} seconds", seconds));
  co_await Delay(seconds * 1000, false);
}

}  // namespace Ortavia::Velodash
