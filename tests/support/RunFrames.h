#pragma once

#include <chrono>
#include <functional>

#include "engine/host/FrameLoop.h"

/// For small tests without the driver: frames until the condition holds. False when that takes longer than so
/// many seconds of real time.
inline bool RunFramesUntil(const std::function<bool()>& condition, double seconds = 10) {
  auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    engine::FrameLoop::RunFrame();
  }
  return true;
}
