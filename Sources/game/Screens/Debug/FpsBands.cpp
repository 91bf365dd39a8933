/*
 * Counts frames in bands ten fps wide and reads shares and an average back from the counts.
 */
#include "Sources/game/Screens/Debug/FpsBands.h"

#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "engine/core/Format.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

namespace The = Ortavia::Velodash::The;

namespace Ortavia::UI {

void FpsBands::OnSample(float currentFps) {
  // 57.3 fps falls into band 5; the clamp puts rates beyond the last band into that one.
  ++Samples[size_t(std::clamp(int(currentFps / 10), 0, SamplesCount - 1))];
  ++FramesCount;
}
float FpsBands::GetTimeNormalizedPerSample(int band) const {
  // Before the first sample the share is 0, which avoids dividing by zero.
  if (band < 0 || band >= SamplesCount || FramesCount == 0) return 0;
  return float(Samples[size_t(band)]) / float(FramesCount);
}
int FpsBands::GetAverageFps() const {
  float sum = 0;
  // Each band weighs in with its upper fps, not with the rates measured.
  for (int band = 0; band < SamplesCount; ++band)
    sum += GetTimeNormalizedPerSample(band) * float(MaxFpsPerSample(band));
  return int(sum);
}

}  // namespace Ortavia::UI
