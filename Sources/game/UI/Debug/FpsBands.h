// How often each frame rate was reached.
#pragma once

#include <array>

#include "engine/scene/Component.h"

namespace Ortavia::UI {

/// Counts samples of the frame rate in bands of ten.
struct FpsBands {
  static constexpr int SamplesCount = 6;
  static constexpr int MinFpsPerSample(int band) { return band * 10; }
  static constexpr int MaxFpsPerSample(int band) { return band * 10 + 9; }

  std::array<int, SamplesCount> Samples{};
  int FramesCount = 0;  // samples, in fact

  void OnSample(float currentFps);
  float GetTimeNormalizedPerSample(int band) const;
  int GetTimePercentPerSample(int band) const { return int(GetTimeNormalizedPerSample(band) * 100); }
  int GetAverageFps() const;
};

}  // namespace Ortavia::UI
