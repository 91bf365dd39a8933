/*
 * Sends coins to a counter by steering the particles of a particle system. PlayEffect resets the
 * run, emits the first coin and joins the Animations layer; from then on UpdateObject emits what
 * is due, moves the particles and reports new arrivals. The run ends once left_ is zero and no
 * particle lives.
 */
#include "Sources/game/UI/Utils/CurrencyCollectParticlesAnimator.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/scene/Transform.h"

namespace Ortavia::UI {

REFLECT(CurrencyCollectParticlesAnimator) {
  BASE(Component);
  FIELD(particlesToSpawnNumber);
  FIELD(spawnTime);
  FIELD(positionOverTimeCurve);
  FIELD(magnetingStartNormalizedTime);
  FIELD(m_ParticleSystem);
}

using Animator = CurrencyCollectParticlesAnimator;

void Animator::PlayEffect(engine::Vec3 targetPosition) { PlayEffect(transform().Position(), targetPosition); }

void Animator::PlayEffect(engine::Vec3 startPosition, engine::Vec3 targetPosition) {
  transform().SetPosition(startPosition);
  targetPosition_ = targetPosition;
  if (particlesToSpawnNumber < 1) engine::LogError("Particles number must be greater than 0");
  // At least one coin flies, so the divisions by count_ never meet a zero.
  count_ = left_ = std::max(particlesToSpawnNumber, 1);
  spawnTimer_ = spawnTime;
  sinceLast_ = 0;
  coins_.clear();
  arrivedCount_ = 0;
  m_ParticleSystem->Clear();
  m_ParticleSystem->maxParticles = count_;
  Emit(1);
  if (!std::exchange(isAnimationPlaying, true)) AddToUpdate(EUpdateLayer::Animations, this);
}

void Animator::Emit(int count) {
  m_ParticleSystem->Emit(count);
  left_ -= count;
}

void Animator::Spawn(float deltaTime) {
  if (left_ == 0) return;
  // When the time is up, the rest comes at once. A spawnTime of zero ends here too, so the loop
  // below never gets steps of no length.
  if (spawnTimer_ <= 0) {
    Emit(left_);
    return;
  }
  spawnTimer_ -= deltaTime;
  sinceLast_ += deltaTime;
  float timeForOne = spawnTime / float(count_);
  int due = 0;
  // The remainder carries over: 10 coins in 1 s take 0.1 s each, so a frame of 0.25 s owes two and
  // keeps 0.05.
  for (; sinceLast_ > timeForOne; sinceLast_ -= timeForOne) ++due;
  Emit(std::min(due, left_));
}

/// One that has come so far counts as arrived.
constexpr float arrivedAt = 0.95f;

void Animator::MoveParticles() {
  // A particle that has died isn't visited below, so its coin keeps this false and counts as
  // arrived.
  for (auto& [number, coin] : coins_) coin.onItsWay = false;
  m_ParticleSystem->Visit([&](uint32_t number, float age, engine::Vec3& place) {
    Coin& coin = coins_[number];
    float way = 0;
    if (age > magnetingStartNormalizedTime) {
      if (!coin.flightStart) coin.flightStart = place;
      way = positionOverTimeCurve.At(age);
      place = engine::Lerp(*coin.flightStart, targetPosition_, way);
    }
    coin.onItsWay = way < arrivedAt;
  });
  int before = arrivedCount_;
  for (auto& [number, coin] : coins_) {
    if (!coin.onItsWay && !std::exchange(coin.hasArrived, true)) ++arrivedCount_;
  }
  if (arrivedCount_ > before) AnimationProgressChanged(float(arrivedCount_) / float(count_));
}

void Animator::UpdateObject(float deltaTime) {
  Spawn(deltaTime);
  MoveParticles();
  if (left_ > 0 || m_ParticleSystem->ParticleCount() > 0) return;
  m_ParticleSystem->Stop();
  isAnimationPlaying = false;
  RemoveFromUpdate(EUpdateLayer::Animations, this);
  AnimationCompleted();
}

}  // namespace Ortavia::UI
