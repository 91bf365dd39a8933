// How long to wait before the next attempt.
#pragma once

#include <algorithm>

namespace Ortavia::Velodash {

/// Each failure makes the wait longer, up to a bound. All in seconds.
class ExponentialBackoffTimer {
 public:
  ExponentialBackoffTimer(float initialDelay, float maxDelay, float multiplier)
      : _initialDelay(std::max(0.f, initialDelay)),
        _maxDelay(std::max(_initialDelay, maxDelay)),
        _multiplier(std::max(1.f, multiplier)) {}

  void Reset() {
    _currentDelay = _initialDelay;
    _timeLeft = 0;
  }
  void RegisterFailure() {
    _currentDelay = _currentDelay <= 0 ? _initialDelay : std::min(_maxDelay, _currentDelay * _multiplier);
    RestartWaitWindow();
  }
  /// Waits as long as the last time.
  void RestartWaitWindow() { _timeLeft = _currentDelay; }
  bool TickAndIsReady(float step) {
    if (_timeLeft > 0) _timeLeft -= std::max(0.f, step);
    return _timeLeft <= 0;
  }

 private:
  const float _initialDelay, _maxDelay, _multiplier;
  float _currentDelay = _initialDelay, _timeLeft = 0;
};

}  // namespace Ortavia::Velodash
