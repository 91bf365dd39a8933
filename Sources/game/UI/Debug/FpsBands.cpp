/*
 * Sorts frame rates into bands and derives shares and an average from the counts.
 */
#include "Sources/game/UI/Debug/FpsBands.h"

#include <algorithm>

namespace Ortavia::UI {

void FpsBands::OnSample(float currentFps) {
  // 47.5 falls into band 4. Rates of 60 and more count in the last band, 5.
  ++Samples[size_t(std::clamp(int(currentFps / 10), 0, SamplesCount - 1))];
  ++FramesCount;
}
float FpsBands::GetTimeNormalizedPerSample(int band) const {
  if (band < 0 || band >= SamplesCount || FramesCount == 0) return 0;
  return float(Samples[size_t(band)]) / float(FramesCount);
}
// Takes each band at its upper edge: samples split evenly between bands 3 and 5 give 0.5 * 39 +
// 0.5 * 59 = 49. Without samples it is 0.
int FpsBands::GetAverageFps() const {
  float sum = 0;
  for (int band = 0; band < SamplesCount; ++band)
    sum += GetTimeNormalizedPerSample(band) * float(MaxFpsPerSample(band));
  return int(sum);
}

}  // namespace Ortavia::UI
