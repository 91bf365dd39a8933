/*
 * Sends a JSON request over HTTP, and supplies the checks, log lines and waits from which a
 * derived class builds its retries. JsonWebRequestAsync serializes the body, logs it and sends it;
 * ErrorIn then judges the finished request before its text is parsed. Dispose sets a flag and
 * cancels a token: the token ends a running Delay, and the flag ends the loop of AwaitInetAsync.
 */
#include "Sources/game/Services/BaseUnityJsonWebRequest.h"

#include "Sources/Common/Network/NetworkExtensions.h"
#include "Sources/NetClient/ServerError.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/tasks/Wait.h"

using namespace engine;
using RiruzuraVozav::Base::JsonExtensions;

namespace Ortavia::Velodash {

constexpr size_t longestLoggedAnswer = 1024;  // bytes

BaseUnityJsonWebRequest::BaseUnityJsonWebRequest(Ref<ILogger> logger, json::Settings serializerSettings,
                                                 EJsonType jsonType)
    : logger_(std::move(logger)), serializerSettings_(std::move(serializerSettings)), jsonType_(jsonType) {}

void BaseUnityJsonWebRequest::Dispose() {
  // Set before the cancellation, so that whoever is woken by it already finds
  // HasCancelledOrDisposed true.
  hasCancelledOrDisposed_ = true;
  disposeSource_.Cancel();
}

std::string BaseUnityJsonWebRequest::ClassName() const {
  // Keeps what follows the last colon: "A::B::Foo" gives "Foo". Without a colon, rfind gives npos,
  // and npos + 1 wraps to 0, so the whole name stays.
  const std::string_view name = identity().count->name;
  return std::string(name.substr(name.rfind(':') + 1));
}

std::string BaseUnityJsonWebRequest::Serialize(Place data) const {
  if (!data) return "";
  return *JsonExtensions::SerializeToJson(data, false, serializerSettings_, jsonType_, true);
}

Task<Ref<HttpRequest>> BaseUnityJsonWebRequest::JsonWebRequestAsync(std::string method, std::string address,
                                                                    Place body, int timeoutMs,
                                                                    int64_t longestAnswer) {
  // Made once for both the log and the body. The log has to come first, because address and text
  // are moved away below.
  std::string text = Serialize(body);
  logger_->PrintFiltered(
      [&] {
        return "sending: " + ClassName() + " url: " + address +
               " request: " + NetworkExtensions::WithoutSecrets(text);
      },
      ILogger::EEnableMode::AnyDebug);
  auto request = New<HttpRequest>(std::move(method), std::move(address));
  request->SetHeader("Content-Type", "application/json");
  request->SetBody(std::move(text));
  // Milliseconds become seconds with their fraction: 2500 gives 2.5.
  request->SetTimeout(timeoutMs / 1000.0);
  request->SetLongestAnswer(longestAnswer);
  co_await request->Send();
  co_return request;
}

std::string BaseUnityJsonWebRequest::ErrorIn(const HttpRequest& request) const {
  // An error of the request goes before an empty answer, and only when there is neither does the
  // text get parsed.
  if (!VQ::Remote::ServerError::IsOk(request.ErrorText())) return request.ErrorText();
  return request.Text().empty() ? "Empty json" : "";
}

void BaseUnityJsonWebRequest::TryLogRequest(const Ref<HttpRequest>& request, bool isFailed,
                                            bool hidesAnswer) const {
  if (!request || (!isFailed && !logger_->IsDebug())) return;
  std::string answer = hidesAnswer ? "" : NetworkExtensions::WithoutSecrets(request->Text());
  // Secrets are masked in the whole text before it is cut. The min keeps resize from padding short
  // answers with zeros: 300 bytes stay 300, 5000 become 1024.
  answer.resize(std::min(answer.size(), longestLoggedAnswer));
  const std::string line = Format("{0} request.result {1} response: {2} error: {3}", ClassName(),
                                  NameOf(request->Result()), answer, request->ErrorText());
  if (isFailed) {
    logger_->Error(line);
  } else {
    logger_->Print(line);
  }
}

Task<> BaseUnityJsonWebRequest::Delay(int milliseconds, bool throwWhenCancelled) {
  try {
    co_await engine::Delay(milliseconds / 1000.0, TimeFlow::Unscaled, DisposeCancellationToken());
  } catch (const Cancelled&) {
    // When the cancellation is swallowed, the wait looks like one that ran its full time, so the
    // caller has to check HasCancelledOrDisposed.
    if (throwWhenCancelled) throw;
  }
}

Task<> BaseUnityJsonWebRequest::AwaitInetAsync(bool throwWhenCancelled) {
  // Asks ten times a second. The flag is needed here because a quiet Delay returns after Dispose
  // too, and the loop would otherwise go on without a network.
  while (!hasCancelledOrDisposed_ && Device::Profile().network == Reachability::None) {
    co_await Delay(100, throwWhenCancelled);
  }
}

}  // namespace Ortavia::Velodash
