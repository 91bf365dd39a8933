/*
 * Derives duration and speed from a snapshot's times and bytes, and formats progress and snapshots
 * as text.
 */
#include "packages/bundles/Runtime/IBundlesProcess.h"

#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/reflection/Type.h"

using namespace engine;

namespace RiruzuraVozav::Bundles {

std::string ProgressInfo::ToText() const {
  return Format("Progress({0}, {1:P0}, {2}/{3} bytes)", ProcessId, Progress, DownloadedBytes, TotalBytes);
}

std::optional<float> ProcessSnapshot::DurationSeconds() const {
  if (!StartedAt) return {};
  // Without an end time the clock stands in, so the value grows between calls.
  return CompletedAt.value_or(float(Time::Real())) - *StartedAt;
}

double ProcessSnapshot::BytesPerSecond() const {
  const float duration = DurationSeconds().value_or(0);
  // Covers a process that hasn't started and avoids dividing by zero. 1000 bytes from second 10 to
  // 14 give 250.
  return duration < 0.001f ? 0 : double(DownloadedBytes) / duration;
}

std::string ProcessSnapshot::ToText() const {
  return Format("Process({0}, {1}, {2:P0}, {3} labels)", Id, NameOf(Status), Progress, Labels.size());
}

}  // namespace RiruzuraVozav::Bundles
