/*
 * Plays effects that are used again and again, as particles or as an animation. Play hands the
 * parameters to the virtual ApplyParameters before the object is switched on, so an effect starts
 * with its new values. CanBeUsed tells when it is free again: particles when none is alive, an
 * animation when its object is inactive.
 */
#include "Sources/Common/VFX/BaseVFX.h"

#include "engine/render/ParticleSystem.h"

using namespace engine;

namespace Ortavia::VFX {

REFLECT(BaseVFX) { BASE(Component); }
REFLECT(ParticlesVFX) {
  BASE(BaseVFX);
  FIELD(m_ParticleSystem);
}
REFLECT(ObstacleDestructionVFX) { BASE(ParticlesVFX); }
REFLECT(CarriedVFX) { BASE(ParticlesVFX); }
REFLECT(BaseAnimationVFX) {
  BASE(BaseVFX);
  FIELD(m_Animator);
  FIELD(animationToPlay);
  // The end of the clip calls this, and it leads to Stop. Until the object is switched off,
  // CanBeUsed stays false.
  METHOD(OnAnimationCompletedAnimatorCallback);
}

void BaseVFX::Play(const Ref<VFXParameters>& parameters) { ApplyParameters(parameters); }
void BaseVFX::ApplyParameters(const Ref<VFXParameters>& parameters) {
  // Null or another kind of parameters gives null here, which also ends the following of an
  // earlier use.
  followTransformParameters = As<FollowTransformParameters>(parameters);
}
void BaseVFX::OnLateUpdate() {
  // When the followed transform is gone, the effect stays where it was last.
  if (followTransformParameters && followTransformParameters->transform) {
    transform().SetPosition(followTransformParameters->TargetPositionToFollow());
  }
}

void ParticlesVFX::InitByPool() {
  if (!m_ParticleSystem) m_ParticleSystem = GetInChildren<ParticleSystem>(true);
  isPooled_ = true;
  sceneObject().SetActive(false);
}
bool ParticlesVFX::CanBeUsed() const { return !m_ParticleSystem->IsAlive(); }
void ParticlesVFX::Play(const Ref<VFXParameters>& parameters) {
  BaseVFX::Play(parameters);
  sceneObject().SetActive(true);
  m_ParticleSystem->Play();
}
void ParticlesVFX::Stop() { m_ParticleSystem->Stop(); }
void ParticlesVFX::OnLateUpdate() {
  BaseVFX::OnLateUpdate();
  // Particles that have died out switch a pooled effect off; one that wasn't made by a pool stays
  // active for its owner.
  if (isPooled_ && CanBeUsed()) sceneObject().SetActive(false);
}

void ObstacleDestructionVFX::ApplyParameters(const Ref<VFXParameters>& parameters) {
  BaseVFX::ApplyParameters(parameters);
  Ref<ObstacleDestructionVFXParameters> own = As<ObstacleDestructionVFXParameters>(parameters);
  if (!own) return;
  m_ParticleSystem->SetMaterial(own->ObstaclePartsMaterial);
  m_ParticleSystem->SetStartSizeMultiplier(own->ObstaclePartsScaleFactor);
  m_ParticleSystem->velocity.z = own->ObstaclePartsVelocityZAxis;
}

void CarriedVFX::InitByPool() {
  ParticlesVFX::InitByPool();
  for (const Ref<ParticleSystem>& particles : sceneObject().GetAllInChildren<ParticleSystem>(true)) {
    // The shares are noted before the first Play, because ApplyParameters overwrites velocity.z.
    // Taken from there each time, a share of 0.5 at speed 30 would give 15, and then 450 at the
    // next use.
    parts_.push_back({particles, particles->velocity.z});
  }
}
void CarriedVFX::ApplyParameters(const Ref<VFXParameters>& parameters) {
  ParticlesVFX::ApplyParameters(parameters);
  Ref<CarriedVFXParameters> own = As<CarriedVFXParameters>(parameters);
  // A share of 0.5 at speed 30 gives 15. Without a speed the particles get 0, not their share.
  for (const Part& part : parts_) part.particles->velocity.z = own ? part.share * own->Speed : 0;
}

bool BaseAnimationVFX::CanBeUsed() const { return !sceneObject().ActiveSelf(); }
void BaseAnimationVFX::Play(const Ref<VFXParameters>& parameters) {
  BaseVFX::Play(parameters);
  sceneObject().SetActive(true);
  m_Animator->Play(animationToPlay.PropertyHash());
}
void BaseAnimationVFX::Stop() { sceneObject().SetActive(false); }

}  // namespace Ortavia::VFX
