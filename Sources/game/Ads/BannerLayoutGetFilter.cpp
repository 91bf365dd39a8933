/*
 * Caches the banner's rect and asks for it anew when forced or when the current delay has run out;
 * each unchanged answer lengthens the delay up to a limit, and a change resets it.
 */
#include "Sources/game/Ads/BannerLayoutGetFilter.h"

#include <array>

#include "engine/core/Format.h"
#include "engine/host/Time.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr std::array<double, 6> getDelays{0.1, 1, 7, 15, 30, 60};  // seconds

Rect BannerLayoutGetFilter::GetBannerLayout(bool forced) {
  if (forced || Time::Unscaled() >= _nextGetTime) Get();
  return _cachedRect;
}

void BannerLayoutGetFilter::Get() {
  const Rect old = std::exchange(_cachedRect, _getRectAction());
  const Vec4 moved(old.x - _cachedRect.x, old.y - _cachedRect.y, old.width - _cachedRect.width,
                   old.height - _cachedRect.height);
  // A squared distance: a shift of 0.3 gives 0.09 and counts as unchanged. Unchanged answers walk
  // the waits from 0.1 to 1, 7 and on to 60 seconds, where the index stops.
  const bool equal = glm::dot(moved, moved) < 0.1f;
  _delayIndex = equal ? std::min(_delayIndex + 1, getDelays.size() - 1) : 0;
  _nextGetTime = Time::Unscaled() + getDelays[_delayIndex];
  if (_logger->IsDebug()) {
    _logger->Print(Format("BannerLayout {0}, index: {1}  time: {2} -> {3}",
                          equal ? "didnt change" : "changed", _delayIndex, Time::Unscaled(), _nextGetTime));
  }
}

}  // namespace Ortavia::Velodash
