// What is seen and heard when something is picked up.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Object.h"

namespace engine {
class ParticleSystem;
class Transform;
}  // namespace engine

namespace Ortavia::Velodash {

struct CollectableEffectPlayer {
  engine::Ref<engine::ParticleSystem> _particleSystem;  // on an object that is switched off until then
  Sound::SoundItemID _collectSound;
  bool _applyParticleSystemToPlayerOnly = true;

  /// The effect goes along with the car, and ends by itself.
  void Play(engine::Transform& car, bool isCollectedByPlayer) const;
  REFLECTED(CollectableEffectPlayer);
};

}  // namespace Ortavia::Velodash
