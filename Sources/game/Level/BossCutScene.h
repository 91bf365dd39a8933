// How a boss comes to the start, and the countdown before his race.
#pragma once

#include "Sources/Common/Update/LayerComponent.h"
#include "engine/assets/Handle.h"
#include "engine/core/Maths.h"
#include "engine/core/Static.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Animator;
class SpriteRenderer;
class Text;
class Tween;
}  // namespace engine

namespace Ortavia {
class BaseTimer;
}

namespace Ortavia::Velodash {

class CarActor;
class LevelPrefabConfig;

/// Seen from his arrival until the player has driven away. Loaded once, before the first boss.
class BossCutScene final : public LayerComponent {
 public:
  static constexpr const char* address = "BossCutScene/Boss_CutScene";

  // Metres and seconds.
  float carArriveDist = 5, carArriveTime = 2;  // of both cars, to their places on the grid
  float distanceFromPlayer = 10;               // ahead of him on the road, where the figure stands
  float arriveDuration = 5, countdownDuration = 3;
  float playerDistToHideScene = 50;
  engine::Ref<engine::Animator> dummyAnim;  // the figure
  engine::Ref<engine::Transform> cameraTarget;
  std::string arriveTrigger, dummyCountdownTrigger;
  engine::Ref<engine::SpriteRenderer> face;
  engine::Ref<engine::SceneObject> introduction;  // over the picture, while he arrives
  engine::Ref<engine::Text> bossName, bossWord;

  /// Unset until it is loaded.
  static const engine::Ref<BossCutScene>& Instance() { return *instance_; }
  static engine::Task<> LoadAsync();

  void SetData(engine::Ref<LevelPrefabConfig> levelConfig, engine::Ref<CarActor> player,
               engine::Ref<CarActor> boss);
  // Each calls back once; never when the scene was hidden before.
  void PlayArrive(const engine::Action<>& onFinish);
  void PlayCountdown(const engine::Action<>& onFinish);
  void HideAfterPlayerStart();
  void Show();
  void Hide();
  bool IsShown() const;
  const engine::Ref<engine::Transform>& CameraTarget() const { return cameraTarget; }

  void UpdateObject(float) override;

 protected:
  void OnDestroy() override;

 private:
  void Initialize();
  void OnLevelCompleted(bool) { Hide(); }
  void Arrive(const engine::Ref<CarActor>& car, engine::Vec3 forward, engine::Ref<engine::Tween>& tween);
  void StopArrival();
  /// What floats over his car. He can't be there and on the road.
  void ShowHUDOfBoss(bool show) const;

  inline static engine::Static<engine::Ref<BossCutScene>> instance_;
  inline static engine::Static<engine::Handle<engine::SceneObject>> handle_;
  engine::Ref<LevelPrefabConfig> levelPrefabConfig;
  engine::Ref<CarActor> playerCar, bossCar;
  engine::Ref<engine::Tween> playerArriveTween, bossArriveTween;
  engine::Ref<BaseTimer> arriving_, countingDown_;
  engine::Vec3 dummyStartPos{0};
  engine::Quat dummyStartRot = engine::noTurn;
  bool hideAfterPlayerMove = false;
  float playerStartDist = 0;
  engine::Subscriptions listens_;
  REFLECTED(BossCutScene);
};

}  // namespace Ortavia::Velodash
