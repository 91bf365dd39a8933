// What becomes of a zombie that is run over.
#pragma once

#include <string>

#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/Track/ObstacleBehaviours.h"

namespace Ortavia::Velodash {

class ObjectOnTrackActiveStateController;
class RagdollStateController;
class ZombieFlight;
class ZombieRouteFollower;

/// It counts once. Then it bursts into dust and bones, or flies off and is gone after a while. In
/// ZombiesOnLevel while it is enabled.
class ZombieObstacleInteractionBehaviour : public ObstacleInteractionBehaviourBase {
 public:
  engine::Ref<Obstacle> m_Obstacle;  // unset: that of this object
  engine::Ref<RagdollStateController> ragdollStateController;
  float ragdollDisableDelay = 3;  // seconds that it flies and lies
  std::string explosionVFX;       // empty: it never bursts
  int chanceToExplode = 0;        // percent
  Sound::SoundItemID bumpSound, explodeSound;

  void OnInteraction(const engine::Ref<engine::SceneObject>& interactionSource) override;
  bool IsKilled() const { return isZombieKilled; }

  /// Without it they fall, and none bursts.
  void EnableBloodVFX() { bloodVFXEnabled = true; }
  void DisableBloodVFX() { bloodVFXEnabled = false; }
  bool IsBloodVFXEnabled() const { return bloodVFXEnabled; }

  /// Gone in a burst, seen from a car that comes with this velocity.
  void Burst(engine::Vec3 velocity);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Disappear();
  bool isZombieKilled = false, bloodVFXEnabled = true;
  engine::Ref<ZombieFlight> flight_;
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
