/*
 * Joins the device's clock, read once on the main thread, with the game's unscaled time that has
 * run since.
 */
#include "Sources/NetClient/ServerTime.h"

#include <optional>

#include "engine/core/DateTime.h"
#include "engine/core/MainThread.h"
#include "engine/core/Static.h"
#include "engine/host/Time.h"

using engine::Time;

namespace VQ::Remote {

static engine::Static<std::optional<double>> _unityTimeOffset;  // Unix seconds when the game began

int64_t ServerTime::GetPlainUnixTimeSec() {
  const engine::DateTime epoch = engine::DateTime::FromUnixSeconds(0);
  // Other threads read the clock itself and leave the shared offset alone.
  if (!engine::IsMainThread()) return Time::UtcNow().UnixSeconds();
  // Read at 1000 with 5 seconds run, the offset is 995; at 12 seconds the result is 1007.
  if (!*_unityTimeOffset) *_unityTimeOffset = (Time::UtcNow() - epoch).TotalSeconds() - Time::Unscaled();
  return int64_t(Time::Unscaled() + **_unityTimeOffset);
}

}  // namespace VQ::Remote
