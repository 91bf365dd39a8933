// Brings batches of events to the collector.
#pragma once

#include <optional>

#include "engine/tasks/Cancel.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/HighLevelParametersAssistant.h"
#include "packages/base/Runtime/Extensions/BaseExtensions.h"
#include "packages/base/Runtime/Initialization/Initializer.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::AnalyticService {

class ITarnwickAnalyticsClientSettings {
 public:
  virtual std::string BaseUrl() const = 0;  // where batches go, whole
  virtual bool UseGzipCompression() const = 0;

 protected:
  ~ITarnwickAnalyticsClientSettings() = default;
};

enum class BatchResult {
  Accepted,
  NotSent,  // nobody tried, or somebody stopped it
  Refused,  // again and again for what is in it
};

class ITarnwickAnalyticsClient : public Base::IInitializable, public Base::IDisposable {
 public:
  /// Then no batch is sent.
  virtual bool IsWebRequestSystemDown() const = 0;
  virtual void ResetWebRequestSystemState() = 0;
  /// Ends only when the batch needn't come again, or can't go out now.
  virtual engine::Task<BatchResult> SendBatch(std::vector<engine::Ref<IEvent>> events) = 0;

 protected:
  ~ITarnwickAnalyticsClient() = default;
};

/// Waits in the game's time: while that stands still, nothing is tried again.
class TarnwickAnalyticsClient final : public engine::Object, public ITarnwickAnalyticsClient {
 public:
  static constexpr const char* Version = "1.0.34";
  static constexpr const char* UrlCacheKey = "tw-analytics-sdk-url";

  TarnwickAnalyticsClient(engine::Ref<Base::ILogger> logger,
                          engine::Ref<ITarnwickAnalyticsClientSettings> settings, std::string adjustAppToken,
                          std::string appId);

  /// Ends at once. Until the attribution service has told who this device is, no batch is sent.
  engine::Task<> Initialize(engine::Ref<Base::IProgressReceiver>) override;
  void Dispose() override { life_.Cancel(); }
  bool IsWebRequestSystemDown() const override { return isWebRequestSystemDown_; }
  void ResetWebRequestSystemState() override { isWebRequestSystemDown_ = false; }
  engine::Task<BatchResult> SendBatch(std::vector<engine::Ref<IEvent>> events) override;

 private:
  enum class Outcome { Delivered, Failed, Refused };
  struct Answer {
    int status;  // 0 without one
    std::string location;
  };
  engine::Task<> AskForIds();
  engine::Task<> RequestAllIds();
  engine::Task<Outcome> TrySendBatch(std::vector<engine::Ref<IEvent>> events);
  engine::Task<std::string> CreateRequestBody(std::vector<engine::Ref<IEvent>> events);
  engine::Task<Answer> SendRequest(std::string url, std::string body);
  std::string ExtractUrl(const std::string& from, const std::string& location) const;
  std::string CurrentUrl() const;
  void SaveUrlToCache(const std::string& url);
  void CountAttempt(Outcome outcome);

  const engine::Ref<Base::ILogger> _logger;
  const engine::Ref<ITarnwickAnalyticsClientSettings> _settings;
  HighLevelParametersAssistant::Ids ids_;
  std::optional<HighLevelParametersAssistant> _highLevelParametersAssistant;  // once all ids are known
  std::string _cachedUrl;  // where the collector has moved to
  int failuresThere_ = 0;
  bool isWebRequestSystemDown_ = false;
  engine::CancelSource life_;
};

}  // namespace RiruzuraVozav::AnalyticService
