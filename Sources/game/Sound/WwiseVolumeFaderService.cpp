/*
 * Fades one audio parameter between silence and full volume over a number of frames. FadeOut and
 * FadeIn start a fade only if the volume isn't at its target yet.
 */
#include "Sources/game/Sound/WwiseVolumeFaderService.h"

#include "engine/audio/Audio.h"
#include "engine/core/Maths.h"
#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash::Sound {

WwiseVolumeFaderService::WwiseVolumeFaderService(std::string rtpcName, float duration, bool isInitiallyOn)
    : _rtpcName(std::move(rtpcName)), _duration(duration) {
  SetVolume(isInitiallyOn ? 1 : 0);
}

void WwiseVolumeFaderService::FadeOut() {
  if (_currentVolume > 0) StartFadeAsync(0, _duration, _cancellation.Renew()).Forget();
}
void WwiseVolumeFaderService::FadeIn() {
  if (_currentVolume < 1) StartFadeAsync(1, _duration, _cancellation.Renew()).Forget();
}

engine::Task<> WwiseVolumeFaderService::StartFadeAsync(float targetVolume, float duration,
                                                       engine::CancelToken token) {
  // Starting from the current volume lets a fade that turns round at 0.4 go on from 0.4 without a
  // jump.
  float start = _currentVolume, elapsed = 0;
  while (elapsed < duration) {
    elapsed += engine::Time::Step();
    // The last step may overshoot, as 1.2 of a duration of 1 would; SetVolume clamps the result.
    SetVolume(engine::Lerp(start, targetVolume, elapsed / duration));
    co_await engine::NextFrame(engine::Point::Update, token);
  }
  SetVolume(targetVolume);
}

void WwiseVolumeFaderService::SetVolume(float volume) {
  _currentVolume = std::clamp(volume, 0.f, 1.f);
  // The volume is kept as 0 to 1 but sent as 0 to 100, so 0.5 becomes 50.
  engine::audio::SetParameter(_rtpcName, _currentVolume * 100);
}

}  // namespace Ortavia::Velodash::Sound
