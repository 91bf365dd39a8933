// Coins that fly to their counter.
#pragma once

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/core/Curve.h"
#include "engine/core/Map.h"
#include "engine/render/ParticleSystem.h"

namespace Ortavia::UI {

class CurrencyCollectParticlesAnimator : public engine::Component, public ::IUpdatable {
 public:
  engine::Event<> AnimationCompleted;
  engine::Event<float> AnimationProgressChanged;  // the share that has arrived

  int particlesToSpawnNumber = 10;
  float spawnTime = 1;                     // seconds, for all of them
  engine::Curve positionOverTimeCurve;     // the way done, by a particle's age from 0 to 1
  float magnetingStartNormalizedTime = 0;  // the age at which it begins to fly
  engine::Ref<engine::ParticleSystem> m_ParticleSystem;

  void PlayEffect(engine::Vec3 targetPosition);
  void PlayEffect(engine::Vec3 startPosition, engine::Vec3 targetPosition);

  bool CanBeRemovedFromUpdate() override { return !isAnimationPlaying; }
  void UpdateObject(float deltaTime) override;

 private:
  void Spawn(float deltaTime);
  void Emit(int count);
  void MoveParticles();

  bool isAnimationPlaying = false;
  engine::Vec3 targetPosition_{0};
  int count_ = 0, left_ = 0;
  float spawnTimer_ = 0, sinceLast_ = 0;  // seconds
  struct Coin {
    std::optional<engine::Vec3> flightStart;
    bool onItsWay = false, hasArrived = false;
  };
  engine::Map<uint32_t, Coin> coins_;  // by the particle's number
  int arrivedCount_ = 0;
  REFLECTED(CurrencyCollectParticlesAnimator);
};

}  // namespace Ortavia::UI
