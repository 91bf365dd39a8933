/*
 * Posts batches of events as lines of JSON and keeps at it until the collector takes them, has
 * refused them often enough, or sending isn't possible now. Initialize starts a search for the
 * device's ids, and SendBatch declines until that has succeeded. An attempt builds the body, posts
 * it, follows redirects and is judged by the status; the waits between attempts grow up to a
 * limit. A permanent redirect is remembered in the preferences and dropped after repeated
 * failures. Dispose cancels life_, which the waits and requests share.
 */
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/TarnwickAnalyticsClient.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/host/Device.h"
#include "engine/net/HttpRequest.h"
#include "engine/storage/Gzip.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Adjust/AdjustProxy.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/OnWorkerOrNow.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

// The waits are 2, 4, 8, 16 and 32 seconds, then 64 each time.
constexpr int MaxRetryCount = 6;         // then the waits grow no more
constexpr int RedirectLimit = 5;         // requests of one attempt
constexpr int RefusalLimit = 5;          // attempts with the same batch
constexpr int FailuresBeforeReturn = 3;  // of attempts at an address that came by a redirect
constexpr double RequestTimeout = 30;    // seconds of real time

TarnwickAnalyticsClient::TarnwickAnalyticsClient(Ref<Base::ILogger> logger,
                                                 Ref<ITarnwickAnalyticsClientSettings> settings,
                                                 std::string adjustAppToken, std::string appId)
    : _logger(std::move(logger)),
      _settings(std::move(settings)),
      ids_{.AppToken = std::move(adjustAppToken), .AppId = std::move(appId)},
      _cachedUrl(Preferences::Text(UrlCacheKey)) {}

// ---- Who this device is ----

Task<> TarnwickAnalyticsClient::Initialize(Ref<Base::IProgressReceiver>) {
  // Not awaited, so start-up doesn't hang on the attribution service.
  AskForIds().Forget();
  co_return;
}

Task<> TarnwickAnalyticsClient::AskForIds() {
  // After a round without both ids it pauses for 1, 2, 4, 8, 16 and from then on 20 seconds.
  for (double seconds = 1; !_highLevelParametersAssistant; seconds = std::min(seconds * 2, 20.0)) {
    try {
      co_await WhenAny({RequestAllIds(), Delay(5, life_.Token())});
    } catch (const Cancelled&) {
      throw;
    } catch (const std::exception&) {
      _logger->Exception(std::current_exception(), "the attribution service tells no ids");
    }
    if (ids_.Adid.empty() || ids_.GpsAdid.empty()) {
      _logger->Warning("Required ids not provided. Adid: " + ids_.Adid +
                       ", idfa: , gpsAdid: " + ids_.GpsAdid + ".");
      co_await Delay(seconds, life_.Token());
    } else {
      _highLevelParametersAssistant.emplace(ids_);
    }
  }
}

Task<> TarnwickAnalyticsClient::RequestAllIds() {
  if (Base::ApplicationHelper::IsEditor()) {
    ids_.Adid = "test_adid";
  } else {
    ids_.Adid = co_await Cancellable(AdjustProxy::GetAdid(), life_.Token());
  }
  ids_.GpsAdid = co_await Cancellable(AdjustProxy::GetGoogleAdId(), life_.Token());
}

// ---- Batches ----

Task<BatchResult> TarnwickAnalyticsClient::SendBatch(std::vector<Ref<IEvent>> events) {
  if (!_highLevelParametersAssistant || Device::Profile().network == Reachability::None) {
    _logger->Warning("Can't send events. Getters are not initialized or no internet connection.");
    co_return BatchResult::NotSent;
  }
  if (events.empty()) {
    _logger->Warning("No events to send.");
    co_return BatchResult::NotSent;
  }
  int refusals = 0;
  for (int retry = 1;; retry = std::min(retry + 1, MaxRetryCount)) {
    // TrySendBatch sets this flag and reports a plain failure, so the loop learns of it here,
    // after one more wait. A reset in the meantime lets the batch go on.
    if (isWebRequestSystemDown_) {
      _logger->Warning("[TW-Analytics] SendBatch skipped: WebRequest system is down.");
      co_return BatchResult::NotSent;
    }
    const Outcome outcome = co_await TrySendBatch(events);
    if (outcome == Outcome::Delivered) co_return BatchResult::Accepted;
    // Failures between refusals neither add to this count nor clear it. The fifth refusal returns
    // without a further wait, so five in a row cost 2 + 4 + 8 + 16 = 30 seconds of waiting.
    if (outcome == Outcome::Refused && ++refusals == RefusalLimit) co_return BatchResult::Refused;
    co_await Delay(1 << retry, life_.Token());
  }
}

// One attempt: up to five requests, as long as the answers are redirects. A 2xx is a delivery;
// 400, 413 and 422 are laid to the batch itself; other answers, or none, leave a failure, which
// SendBatch repeats without a limit of its own.
Task<TarnwickAnalyticsClient::Outcome> TarnwickAnalyticsClient::TrySendBatch(
    std::vector<Ref<IEvent>> events) {
  std::string url = CurrentUrl();
  Outcome outcome = Outcome::Failed;
  try {
    for (int left = RedirectLimit; left > 0; --left) {
      if (url.empty()) {
        _logger->Error("Batch sending failed. URL is null or empty.");
        break;
      }
      // Built anew for each request, since sent_at is stamped while the records are made.
      const std::string body = co_await CreateRequestBody(events);
      // No event could be written, which says nothing about the address, so CountAttempt is left
      // out.
      if (body.empty()) co_return Outcome::Refused;
      const Answer answer = co_await SendRequest(url, body);
      const bool isMoved = answer.status == 301 || answer.status == 308;
      if (!isMoved && answer.status != 302 && answer.status != 307) {
        if (answer.status / 100 == 2) outcome = Outcome::Delivered;
        if (answer.status == 400 || answer.status == 413 || answer.status == 422) outcome = Outcome::Refused;
        break;
      }
      url = ExtractUrl(url, answer.location);
      // 301 and 308 hold for later attempts too; 302 and 307 lead only the rest of this one. An
      // empty url isn't stored and ends the attempt.
      if (isMoved) SaveUrlToCache(url);
    }
  } catch (const StateError& error) {
    isWebRequestSystemDown_ = true;
    _logger->Error(
        "[TW-Analytics] WebRequest system is down. Stopping send attempts. Events saved to cache. "
        "Exception: " +
        error.Message());
  } catch (const Cancelled&) {
    throw;
  } catch (const std::exception& error) {
    _logger->Error(error.what());
  }
  CountAttempt(outcome);
  co_return outcome;
}

Task<std::string> TarnwickAnalyticsClient::CreateRequestBody(std::vector<Ref<IEvent>> events) {
  // Holds copies and no pointer to the client, because it may run on a worker while the client
  // goes on.
  auto create = [events, assistant = *_highLevelParametersAssistant, logger = _logger,
                 isPacked = _settings->UseGzipCompression()] {
    std::string body;
    for (const Ref<IEvent>& event : events) {
      try {
        const std::string line = assistant.RecordOf(*event).ToText();
        body += (body.empty() ? "" : "\n") + line;
      } catch (const std::exception&) {
        logger->Warning(Format("Failed to create request body for event: {0}. Error: {1}", event->Id,
                               Describe(std::current_exception())));
      }
    }
    // Packing nothing would give a body that isn't empty, and TrySendBatch could no longer tell
    // that no event was written.
    return isPacked && !body.empty() ? Gzip::Compress(body) : body;
  };
  co_return co_await OnWorkerOrNow(std::move(create));
}

Task<TarnwickAnalyticsClient::Answer> TarnwickAnalyticsClient::SendRequest(std::string url,
                                                                           std::string body) {
  if (Base::ApplicationHelper::IsEditor()) co_return Answer{200};
  auto request = New<HttpRequest>("POST", url);
  request->SetHeader("Content-Type", "application/x-ndjson");
  request->SetHeader("User-Agent", std::string("tw-analytics-sdk/") + Version);
  if (_settings->UseGzipCompression()) request->SetHeader("Content-Encoding", "gzip");
  request->SetBody(std::move(body));
  request->SetTimeout(RequestTimeout);
  request->SetLongestAnswer(1 << 20);  // nobody reads it
  try {
    co_await request->Send(life_.Token());
  } catch (const HttpError& error) {
    // The status is read all the same, so that TrySendBatch can judge it. Other exceptions go up
    // to there.
    _logger->Warning(error.Message());
  }
  co_return Answer{request->Status(), request->Header("Location")};
}

// ---- Where the collector is ----

static bool IsWebAddress(const std::string& url) {
  for (std::string_view scheme : {"https://", "http://"}) {
    if (SameIgnoringCase(std::string_view(url).substr(0, scheme.size()), scheme)) {
      return url.size() > scheme.size() && url[scheme.size()] != '/';
    }
  }
  return false;
}
static bool IsSecure(const std::string& url) { return SameIgnoringCase(url.substr(0, 6), "https:"); }

// Takes the first absolute address that doesn't lead from https to http; commas, spaces and line
// feeds part the candidates. Coming from https, a header with an http address and then an https
// one gives the second.
std::string TarnwickAnalyticsClient::ExtractUrl(const std::string& from, const std::string& location) const {
  std::vector<std::string> urls = Split(Replace(Replace(location, ",", " "), "\n", " "), " ");
  std::erase(urls, "");
  if (urls.size() > 1) _logger->Error("Multiple urls found in header Location : " + location + ".");
  for (const std::string& url : urls) {
    if (IsWebAddress(url) && (IsSecure(url) || !IsSecure(from))) return url;
  }
  _logger->Error("No valid URLs found in header Location : " + location);
  return "";
}

// The remembered address goes first, unless it is plain http while the settings name an https one.
std::string TarnwickAnalyticsClient::CurrentUrl() const {
  const std::string base = _settings->BaseUrl();
  return _cachedUrl.empty() || (IsSecure(base) && !IsSecure(_cachedUrl)) ? base : _cachedUrl;
}

void TarnwickAnalyticsClient::SaveUrlToCache(const std::string& url) {
  if (url.empty()) return;
  _cachedUrl = url;
  failuresThere_ = 0;
  Preferences::SetText(UrlCacheKey, url);
}

// Counts failures in a row, refusals included. The third drops the remembered address, and the
// next attempt uses the one from the settings. SaveUrlToCache sets the count to zero, so failures
// from before a move don't count against the new address.
void TarnwickAnalyticsClient::CountAttempt(Outcome outcome) {
  failuresThere_ = outcome == Outcome::Delivered ? 0 : failuresThere_ + 1;
  if (_cachedUrl.empty() || failuresThere_ < FailuresBeforeReturn) return;
  _logger->Warning("The collector doesn't answer where it has moved to. Back to its first address.");
  _cachedUrl.clear();
  Preferences::Delete(UrlCacheKey);
}

}  // namespace RiruzuraVozav::AnalyticService
