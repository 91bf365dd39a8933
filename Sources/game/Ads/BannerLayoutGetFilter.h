// Asks for the banner's place less and less often, as long as it stays.
#pragma once

#include <functional>

#include "engine/core/Maths.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

class BannerLayoutGetFilter {
 public:
  BannerLayoutGetFilter(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                        std::function<engine::Rect()> getRectAction)
      : _logger(std::move(logger)), _getRectAction(std::move(getRectAction)) {}
  /// As of the last time that it was asked for.
  engine::Rect GetBannerLayout(bool forced = false);

 private:
  void Get();

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const std::function<engine::Rect()> _getRectAction;
  engine::Rect _cachedRect;
  size_t _delayIndex = 0;
  double _nextGetTime = 0;  // unscaled seconds
};

}  // namespace Ortavia::Velodash
