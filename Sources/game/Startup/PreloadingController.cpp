/*
 * Waits for the preload tasks, puts the loading screen under this object and moves its slider by
 * one tween at a time. The tween's updates bring the slider's value back into _currentProgress and
 * the text, and milestones set the target and time of the next glide. When a glide ends, a slow
 * creep towards 100 takes over. Milestones may come before the screen exists; they are then only
 * stored, and InitAsync starts from them.
 */
#include "Sources/game/Startup/PreloadingController.h"

#include "Sources/game/Services/Events/LevelEvents.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

using engine::Ref;
using engine::Tween;

namespace Ortavia::Velodash::Startup {

REFLECT(LoadProgressScreenHolder) {
  BASE(engine::Component);
  FIELD(ProgressText);
  FIELD(ProgressSlider);
  FIELD(LoadingWheel);
}
REFLECT(PreloadingController) {
  BASE(engine::Component);
  FIELD(_loadingProgressAssetReference);
}

void PreloadingController::OnStart() {
  sceneObject().KeepThroughLoads();
  listens_.To<&PreloadingController::HandleLevelTransitionCompleted>(
      The::LevelEvents()->LevelTransitionCompleted, this);
}
void PreloadingController::OnDestroy() { listens_.Clear(); }

engine::Task<> PreloadingController::InitAsync(std::vector<engine::Task<>> preloadTasks) {
  co_await engine::WhenAll(preloadTasks);
  Ref<engine::SceneObject> screen = co_await engine::Assets::Load(_loadingProgressAssetReference);
  // The object may have gone during the waits above, and then no screen may be put under its
  // transform.
  Life().ThrowIfCancelled();
  screen_ = engine::Instantiate(screen, &transform())->Get<LoadProgressScreenHolder>();
  screen_->ProgressText->text = "";
  screen_->ProgressSlider->SetValue(0);
  AnimateProgress();
}

void PreloadingController::ReportNextProgress(int progress, float time) {
  // Keeps the bar from going back: when the creep has reached 45, a milestone of 40 or 45 does
  // nothing.
  if (_currentProgress >= progress || _targetProgress >= progress) return;
  _targetProgress = progress;
  // Without a screen, 10 in 2 s and then 30 in 3 s become 30 in 5 s. With one, the new glide
  // replaces the old, so only its own time counts.
  _targetTime = screen_ ? time : _targetTime + time;
  if (screen_) AnimateProgress();
}

void PreloadingController::AnimateProgress() {
  const float way = float(_targetProgress - _currentProgress);
  // From 0 to 30 in 5 s is 6 percent a second and glides; 30 in 60 s is 0.5, less than the
  // minimum, so the creep is used.
  if (_targetProgress == 0 || !(way / _targetTime >= MinimumPercentForSecond)) return AnimateFakeProgress();
  Glide(float(_targetProgress), _targetTime)
      ->OnComplete(engine::Bind<&PreloadingController::AnimateFakeProgress>(this));
}
void PreloadingController::AnimateFakeProgress() {
  // The way left divided by the rate gives the seconds: from 40 it takes 60.
  Glide(100, float(100 - _currentProgress) / MinimumPercentForSecond)->SetEase(engine::Ease::Linear);
}

Ref<Tween> PreloadingController::Glide(float target, float seconds) {
  // Two living tweens would both write to the slider.
  if (_progressTween) _progressTween->Kill();
  Ref<engine::Slider> slider = screen_->ProgressSlider;
  _progressTween = Tween::To(
      this, [slider] { return slider->Value(); }, [slider](float value) { slider->SetValue(value); }, target,
      seconds);
  return _progressTween->OnUpdate(engine::Bind<&PreloadingController::HandleTweenUpdate>(this));
}

// The cast cuts off the fraction, so 99.9 still counts as 99 and the wheel waits for a full 100.
void PreloadingController::HandleTweenUpdate() { SetCurrentProgress(int(screen_->ProgressSlider->Value())); }

void PreloadingController::SetCurrentProgress(int progress) {
  if (progress == _currentProgress) return;
  _currentProgress = progress;
  screen_->ProgressText->text = std::to_string(progress) + "%";
  if (progress > 99) screen_->LoadingWheel->SetActive(true);
}

engine::Task<> PreloadingController::LoadingComplete() {
  // The level can be there before the screen is, and then there is nothing to fill up.
  if (screen_ && _currentProgress <= 99) {
    // Its next update would overwrite the 100 set below.
    if (_progressTween) _progressTween->Kill();
    screen_->ProgressSlider->SetValue(100);
    screen_->ProgressText->text = "100%";
    co_await engine::Delay(0.1, Life());
  }
  engine::Destroy(Ref<engine::SceneObject>(&sceneObject()));
}

}  // namespace Ortavia::Velodash::Startup
