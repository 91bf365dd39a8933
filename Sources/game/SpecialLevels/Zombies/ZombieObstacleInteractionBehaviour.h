// What becomes of a zombie that is run over.
#pragma once

#include <string>

#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/Track/ObstacleBehaviours.h"

namespace Ortavia::Velodash {

class ObjectOnTrackActiveStateController;
class RagdollStateController;
class ZombieRouteFollower;

/// It counts once. Then it bursts into dust and bones, or flies off and is gone after a while. In
/// ZombiesOnLevel while it is enabled.
class ZombieObstacleInteractionBehaviour : public ObstacleInteractionBehaviourBase {
 public:
  engine::Ref<Obstacle> m_Obstacle;  // unset: that of this object
  engine::Ref<RagdollStateController> ragdollStateController;
  float ragdollDisableDelay = 0;  // seconds that it flies and lies
  std::string explosionVFX;       // empty: it never bursts
  int chanceToExplode = 0;        // percent
  Sound::SoundItemID bumpSound, explodeSound;

  void OnInteraction(const engine::Ref<engine::SceneObject>& interactionSource) override;

  /// Without it they fall, and none bursts.
  void EnableBloodVFX() { bloodVFXEnabled = true; }
  void DisableBloodVFX() { bloodVFXEnabled = false; }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

 private:
  /// Into dust and bones that fly on with the car. False when it never does.
  bool TryBurst(const engine::SceneObject& car);
  void Disappear();
  bool isZombieKilled = false, bloodVFXEnabled = true;
  REFLECTED(ZombieObstacleInteractionBehaviour);
};

/// Of one that walks: nothing moves it any more, nor switches it by its place on the track.
class MovingZombieObstacleInteractionBehaviour final : public ZombieObstacleInteractionBehaviour {
 public:
  engine::Ref<ZombieRouteFollower> zombieRouteFollower;  // unset: that of this object
  engine::Ref<ObjectOnTrackActiveStateController> trackActiveStateController;

  void OnInteraction(const engine::Ref<engine::SceneObject>& interactionSource) override;

 protected:
  void OnCreate() override;
  REFLECTED(MovingZombieObstacleInteractionBehaviour);
};

}  // namespace Ortavia::Velodash
