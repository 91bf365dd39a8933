// How the device copes while a level runs.
#pragma once

#include "engine/tasks/Cancel.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::AnalyticService {

struct InvalidRangeOperationException : engine::Error {
  using Error::Error;
};

struct TechPerformanceEventOptions {
  static constexpr float DefaultMaxFps = 240;
  std::vector<float> SendingMomentsSeconds{0,  1,  3,  5,  10, 20, 30,
                                           40, 50, 60, 70, 80, 90};  // since the start
  int SampleCaptureFramesInterval = 5;
  std::string EventId = "LevelTechPerformance";
  // The lowest are the samples below the first part of all, the highest those above the second.
  float MinFactor = 0.02f, MaxFactor = 0.98f;
  float MinSupportedFps = 1, MaxSupportedFps = DefaultMaxFps;
};

/// Each event sums up all that was measured so far: pictures a second, memory and free storage.
class TechPerformanceEventSender final : public engine::Object {
 public:
  /// InvalidRangeOperationException unless 0 <= MinFactor <= MaxFactor <= 1.
  TechPerformanceEventSender(engine::Ref<Base::ILogger> logger,
                             engine::Ref<IAnalyticsService> analyticsService,
                             TechPerformanceEventOptions options = {});

  /// From now until the last moment, in the game's time. One at a time.
  engine::Task<> SendEvents(engine::CancelToken token);

 private:
  using Buffer = std::vector<float>;
  engine::Task<> RunCapturing(engine::CancelToken token);
  void CaptureSample();
  float GetCurrentFps() const;
  void SendEvent(float moment);
  float Lowest(const Buffer& buffer) const;
  float Highest(const Buffer& buffer) const;

  const engine::Ref<Base::ILogger> _logger;
  const engine::Ref<IAnalyticsService> _analyticsService;
  const TechPerformanceEventOptions _options;
  // Sorted, the lowest first; memory in megabytes.
  Buffer _fpsBuffer, _ramUsedBuffer, _ramAvailableBuffer, _storageAvailableBuffer;
  float lastRamAvailable_ = 0;
  bool _isSendingEvents = false;
};

}  // namespace RiruzuraVozav::AnalyticService
