/*
 * Posts the player's identity to one host until an answer can be read and its token has not
 * expired. Send loops over attempt, parsing and delay. TryParseResponse stores the good answer in
 * result_, and the owner polls that through Result(), because Send itself returns nothing.
 */
#include "Sources/game/Server/Login/AuthenticationRequest.h"

#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"

using namespace engine;
using namespace VQ::Remote;

namespace Ortavia::Velodash {

AuthenticationRequest::AuthenticationRequest(HostInfo host, int timeoutMs, int retryDelayMs,
                                             Ref<ILogger> logger)
    : BaseUnityJsonWebRequest(std::move(logger)),
      host_(std::move(host)),
      timeoutMs_(timeoutMs),
      retryDelayMs_(retryDelayMs) {}

Task<> AuthenticationRequest::Send(AuthenticationData data, CancelToken token) {
  const AuthRequestModel body{{.Value = data.UserId}, data.AppId, data.Version, data.Revision, data.Platform};
  const std::string address = host_.Url.substr(0, host_.Url.find_last_not_of('/') + 1) + "/v2/auth/";
  while (true) {
    ++attemptsPerformed_;
    std::string failure;
    try {
      const Ref<HttpRequest> request =
          co_await JsonWebRequestAsync("POST", address, PlaceOf(body), timeoutMs_);
      // An answer that comes after the cancellation is dropped before parsing, so result_ stays
      // empty.
      if (token.IsCancelled()) co_return;
      TryLogRequest(request, false, true);
      if (TryParseResponse(*request)) co_return;
    } catch (const HttpError& error) {
      failure = ": " + error.Message();
    } catch (const json::Error&) {
      failure = ": nobody can read the answer";  // the error may name the token
    }
    token.ThrowIfCancelled();
    Logger()->Warning(Format("Authentication attempt failed{0}. Url: '{1}', attempt: {2}. Retrying...",
                             failure, address, attemptsPerformed_));
    co_await engine::Delay(retryDelayMs_ / 1000.0, token);
  }
}

bool AuthenticationRequest::TryParseResponse(const HttpRequest& request) {
  auto [answer, error] = BaseParseResponse<CombinedAuthorizationData>(request);
  // An expired token counts as a failed attempt, and Send asks again after the delay.
  if (answer && answer->Authorization.IsTokenExpired()) error = "token expired";
  if (error.empty()) {
    result_ = std::move(answer);
    return true;
  }
  Logger()->PrintFiltered([&] { return "Failed to authorize: " + error; }, ILogger::EEnableMode::AnyDebug);
  return false;
}

}  // namespace Ortavia::Velodash
