/*
 * Measures frame rate, memory and free storage every few frames and sends summaries of them at set
 * moments. SendEvents keeps the timetable while RunCapturing, started by it, fills four buffers
 * alongside. The buffers are emptied at the start of a run and not between events, so each summary
 * covers the run so far. They are kept sorted, which lets the median and the averages of the
 * extremes be read by position.
 */
#include "packages/analytics/Runtime/TechPerformanceEventSender.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/render/Costs.h"
#include "engine/tasks/Wait.h"
#include "packages/analytics/Runtime/ParametersProviders/DeviceInfoProvider.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

// Room for this many samples before a buffer has to grow. At 60 frames a second and one sample in
// 5 frames, that is 12 a second, or about 85 seconds.
constexpr size_t OriginCapacity = 1024;

TechPerformanceEventSender::TechPerformanceEventSender(Ref<Base::ILogger> logger,
                                                       Ref<IAnalyticsService> analyticsService,
                                                       TechPerformanceEventOptions options)
    : _logger(std::move(logger)),
      _analyticsService(std::move(analyticsService)),
      _options(std::move(options)) {
  // Written as the negation of the valid case, so that NaN is refused too: a comparison with it is
  // false, and the whole becomes true.
  if (!(0 <= _options.MinFactor && _options.MinFactor <= _options.MaxFactor && _options.MaxFactor <= 1)) {
    throw InvalidRangeOperationException(
        Format("Invalid factor range [{0} .. {1}]", _options.MinFactor, _options.MaxFactor));
  }
  for (Buffer* buffer : {&_fpsBuffer, &_ramUsedBuffer, &_ramAvailableBuffer, &_storageAvailableBuffer}) {
    buffer->reserve(OriginCapacity);
  }
}

Task<> TechPerformanceEventSender::SendEvents(CancelToken token) {
  if (_isSendingEvents) {
    _logger->Error("attempted to SendEvents while already is in progress");
    co_return;
  }
  _isSendingEvents = true;
  for (Buffer* buffer : {&_fpsBuffer, &_ramUsedBuffer, &_ramAvailableBuffer, &_storageAvailableBuffer}) {
    buffer->clear();
  }
  // A source of its own, tied to the caller's token, so that capturing can be stopped at the end
  // of the run without cancelling anything of the caller's.
  CancelSource run({token});
  // Cleans up on every way out: after the last moment, on cancellation and on an exception.
  // RunCapturing has no end of its own and would otherwise go on. Declared after run, so it is
  // destroyed first and its reference still holds.
  struct End {
    TechPerformanceEventSender& sender;
    CancelSource& run;
    ~End() {
      run.Cancel();
      sender._isSendingEvents = false;
    }
  } end{*this, run};
  // Has to come before the loop. A first moment of 0 is sent without a wait, and the summary needs
  // at least one sample, which RunCapturing takes before it first waits.
  RunCapturing(run.Token()).Forget();
  float previous = 0;
  for (float moment : _options.SendingMomentsSeconds) {
    // Moments count from the start and are turned into gaps: 0, 1, 3, 5 wait for 0, 1, 2 and 2
    // seconds. They should ascend, as one that isn't later than the last is sent at once.
    if (moment > previous) co_await Delay(moment - previous, token);
    SendEvent(moment);
    previous = moment;
  }
}

Task<> TechPerformanceEventSender::RunCapturing(CancelToken token) {
  for (;;) {
    CaptureSample();
    // The interval must be at least 1. With 0 there is no wait, and the loop would hold the thread
    // for good.
    for (int i = 0; i < _options.SampleCaptureFramesInterval; ++i) co_await NextFrame(Point::Update, token);
  }
}

/// In their order: a summary of thousands mustn't have to sort them within a frame.
static void Put(std::vector<float>& buffer, float sample) {
  buffer.insert(std::ranges::upper_bound(buffer, sample), sample);
}

void TechPerformanceEventSender::CaptureSample() {
  const float ramUsed = float(double(MemoryUse::Now().all) / (1 << 20));
  // Worked out as the total less what is used. Kept apart from the buffer because sorting loses
  // which sample was the latest.
  lastRamAvailable_ = float(Device::Profile().memoryMegabytes) - ramUsed;
  Put(_fpsBuffer, GetCurrentFps());
  Put(_ramUsedBuffer, ramUsed);
  Put(_ramAvailableBuffer, lastRamAvailable_);
  Put(_storageAvailableBuffer, float(DiskUtilsSafe::CheckAvailableSpace(*_logger)));
}

float TechPerformanceEventSender::GetCurrentFps() const {
  // Uses the unscaled step, so slow motion doesn't distort the rate. With the default limits, a
  // step of 0.004 s gives 250 and counts as 240, and one of 2.5 s gives 0.4 and counts as 1.
  const float fps = 1 / Time::UnscaledStep();
  if (_logger->IsDebug() && (fps < _options.MinSupportedFps || fps > _options.MaxSupportedFps)) {
    _logger->Warning(Format("Detected Incorrect FPS: {0}   UDT: {1}   DT: {2}   Scale: {3}", fps,
                            Time::UnscaledStep(), Time::Step(), Time::Scale()));
  }
  return std::clamp(fps, _options.MinSupportedFps, _options.MaxSupportedFps);
}

// Needs a sorted buffer that isn't empty. For an even count it takes the lower of the middle two:
// of 4 samples, index 1.
static float Median(const std::vector<float>& buffer) { return buffer[(buffer.size() - 1) / 2]; }
/// Of the samples in this part of them all, 0 to 1, those at its ends included.
static float Average(const std::vector<float>& buffer, float from, float to) {
  // Rounds outwards, so at least one sample is included. With 120 samples, last is 119: the part 0
  // to 0.02 ends at 2.38, rounded up to 3, and averages indices 0 to 3. The part 0.98 to 1 starts
  // at 116.62, rounded down to 116, and averages 116 to 119.
  const float last = float(buffer.size() - 1);
  const auto begin = buffer.begin() + long(std::floor(last * from));
  const auto end = buffer.begin() + long(std::ceil(last * to)) + 1;
  return float(std::accumulate(begin, end, 0.0) / double(end - begin));
}
float TechPerformanceEventSender::Lowest(const Buffer& buffer) const {
  return Average(buffer, 0, _options.MinFactor);
}
float TechPerformanceEventSender::Highest(const Buffer& buffer) const {
  return Average(buffer, _options.MaxFactor, 1);
}

// The moment is cut to whole seconds, so 1.2 and 1.7 would share the id 1. ram_available is the
// latest sample, while the other measurements are drawn from the whole run.
void TechPerformanceEventSender::SendEvent(float moment) {
  _analyticsService->SendEvent(_options.EventId,
                               {{"timing_id", FloorToInt(moment)},
                                {"median_fps", Median(_fpsBuffer)},
                                {"min_fps", Lowest(_fpsBuffer)},
                                {"max_fps", Highest(_fpsBuffer)},
                                {"median_ram_used", Median(_ramUsedBuffer)},
                                {"min_ram_used", Lowest(_ramUsedBuffer)},
                                {"max_ram_used", Highest(_ramUsedBuffer)},
                                {"ram_available", lastRamAvailable_},
                                {"median_ram_available", Median(_ramAvailableBuffer)},
                                {"median_storage_available", Median(_storageAvailableBuffer)}});
}

}  // namespace RiruzuraVozav::AnalyticService
