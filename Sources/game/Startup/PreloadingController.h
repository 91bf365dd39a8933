// The bar that the player sees while the game starts.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"

namespace engine {
class Slider;
class Text;
class Tween;
}  // namespace engine

namespace Ortavia::Velodash::Startup {

/// The parts of the loading screen that move.
class LoadProgressScreenHolder : public engine::Component {
 public:
  engine::Ref<engine::Text> ProgressText;
  engine::Ref<engine::Slider> ProgressSlider;  // 0 to 100
  engine::Ref<engine::SceneObject> LoadingWheel;
  REFLECTED(LoadProgressScreenHolder);
};

/// It measures no work: it glides to the milestones that it is told, creeps on between them, and goes with
/// its object when the first level is there.
class PreloadingController : public engine::Component {
 public:
  static constexpr float MinimumPercentForSecond = 1;

  /// Shows the screen as soon as these have ended.
  engine::Task<> InitAsync(std::vector<engine::Task<>> preloadTasks);
  /// Percent, and the seconds in which to get there. One that isn't ahead of all before it is ignored. The
  /// times of those that come before the screen add up.
  void ReportNextProgress(int progress, float time);

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void AnimateProgress();
  engine::Ref<engine::Tween> Glide(float target, float seconds);
  void AnimateFakeProgress();
  void HandleTweenUpdate();
  void SetCurrentProgress(int progress);
  void HandleLevelTransitionCompleted() { LoadingComplete().Forget(); }
  engine::Task<> LoadingComplete();

  engine::AssetRef<engine::SceneObject> _loadingProgressAssetReference;
  engine::Ref<LoadProgressScreenHolder> screen_;  // unset until it is shown
  int _currentProgress = 0, _targetProgress = 0;
  float _targetTime = 0;
  engine::Ref<engine::Tween> _progressTween;
  engine::Subscriptions listens_;
  REFLECTED(PreloadingController);
};

}  // namespace Ortavia::Velodash::Startup
