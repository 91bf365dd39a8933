/*
 * Spawns a number of particles and draws them to a target, reporting progress as they arrive.
 * PlayEffect resets the run and joins the Animations layer; UpdateObject then spawns, moves and
 * looks for the end. A run is over when none is left to spawn and none is alive.
 */
#include "Sources/game/Widgets/CurrencyCollectParticlesAnimator.h"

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
  count_ = left_ = std::max(particlesToSpawnNumber, 1);
  spawnTimer_ = spawnTime;
  sinceLast_ = 0;
  flightStarts_.clear();
  seen_.clear();
  arrived_.clear();
  m_ParticleSystem->Clear();
  m_ParticleSystem->maxParticles = count_;
  Emit(1);
  // A restart during a run resets the counts above but must not join the layer twice.
  if (!std::exchange(isAnimationPlaying, true)) AddToUpdate(EUpdateLayer::Animations, this);
}

void Animator::Emit(int count) {
  m_ParticleSystem->Emit(count);
  left_ -= count;
}

void Animator::Spawn(float deltaTime) {
  if (left_ == 0) return;
  // Sends the rest when time is up, so rounding loses none. It also catches a spawnTime of 0, with
  // which the loop below would never end.
  if (spawnTimer_ <= 0) {
    Emit(left_);
    return;
  }
  spawnTimer_ -= deltaTime;
  sinceLast_ += deltaTime;
  // 10 particles in 1 second make 0.1 each: a frame of 0.25 seconds sends 2 and carries 0.05 over.
  float timeForOne = spawnTime / float(count_);
  int due = 0;
  for (; sinceLast_ > timeForOne; sinceLast_ -= timeForOne) ++due;
  Emit(std::min(due, left_));
}

/// One that has come so far counts as arrived.
constexpr float arrivedAt = 0.95f;

void Animator::MoveParticles() {
  std::set<uint32_t> flying;
  m_ParticleSystem->Visit([&](uint32_t number, float age, engine::Vec3& place) {
    seen_.insert(number);
    float way = 0;
    if (age > magnetingStartNormalizedTime) {
      // Stores the place at the first pull only. Later frames must start from it, as place itself
      // is overwritten below.
      engine::Vec3 from = flightStarts_.try_emplace(number, place).first->second;
      way = positionOverTimeCurve.At(age);
      place = engine::Lerp(from, targetPosition_, way);
    }
    if (way < arrivedAt) flying.insert(number);
  });
  size_t before = arrived_.size();
  // A particle that was seen but no longer flies has arrived, also when it has died meanwhile. The
  // set counts it once.
  for (uint32_t number : seen_) {
    if (!flying.contains(number)) arrived_.insert(number);
  }
  // With 10 particles the third arrival reports 0.3; two in one frame make one call.
  if (arrived_.size() > before) AnimationProgressChanged(float(arrived_.size()) / float(count_));
}

void Animator::UpdateObject(float deltaTime) {
  Spawn(deltaTime);
  MoveParticles();
  if (left_ > 0 || m_ParticleSystem->ParticleCount() > 0) return;
  m_ParticleSystem->Stop();
  // Cleared, and the layer left, before AnimationCompleted, so that a handler can start the effect
  // again.
  isAnimationPlaying = false;
  RemoveFromUpdate(EUpdateLayer::Animations, this);
  AnimationCompleted();
}

}  // namespace Ortavia::UI
