/*
 * Moves a ready-made particle system onto the collecting car, starts it and leaves a detached task
 * to end it.
 */
#include "Sources/game/Collectables/Core/CollectableEffectPlayer.h"

#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CollectableEffectPlayer) {
  FIELD(_particleSystem);
  FIELD(_collectSound);
  FIELD(_applyParticleSystemToPlayerOnly);
}

static Task<> EndLater(Ref<ParticleSystem> effect) {
  constexpr float playing = 3, fading = 2;  // seconds
  co_await Delay(playing);
  // The effect hangs under the car by now and may have been destroyed with it during the wait.
  if (!effect) co_return;
  effect->Stop();
  // Destroyed two seconds after Stop, so that particles already in the air can fade out.
  Destroy(Ref<SceneObject>(&effect->sceneObject()), fading);
}

void CollectableEffectPlayer::Play(Transform& car, bool isCollectedByPlayer) const {
  if (isCollectedByPlayer) _collectSound.Play(&car.sceneObject());
  if (!_particleSystem || (!isCollectedByPlayer && _applyParticleSystemToPlayerOnly)) return;
  Transform& effect = _particleSystem->transform();
  effect.SetParent(&car, false);
  effect.SetLocalPosition({0, 0.5f, 0});
  effect.SetLocalRotation(noTurn);
  effect.SetLocalScale(Vec3(1));
  _particleSystem->sceneObject().SetActive(true);
  _particleSystem->Play();
  EndLater(_particleSystem).Forget();
}

}  // namespace Ortavia::Velodash
