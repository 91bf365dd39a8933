// One effect that can be played again and again.
#pragma once

#include "Sources/Common/Pools/ObjectPool.h"
#include "Sources/Common/Values/PropertyHandles.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

namespace Ortavia::VFX {

class IVFXStopHandler {
 public:
  virtual void Stop() = 0;

 protected:
  ~IVFXStopHandler() = default;
};

/// What an effect may be told when it is played.
class VFXParameters : public engine::Object {};

class FollowTransformParameters final : public VFXParameters {
 public:
  FollowTransformParameters(engine::Ref<engine::Transform> transform, engine::Vec3 offset)
      : transform(std::move(transform)), offset(offset) {}
  const engine::Ref<engine::Transform> transform;
  const engine::Vec3 offset;  // in the transform's own space
  engine::Vec3 TargetPositionToFollow() const { return transform->PointToWorld(offset); }
};

class ObstacleDestructionVFXParameters final : public VFXParameters {
 public:
  ObstacleDestructionVFXParameters(engine::Ref<engine::Material> obstaclePartsMaterial,
                                   float obstaclePartsScaleFactor, float obstaclePartsVelocityZAxis)
      : ObstaclePartsMaterial(std::move(obstaclePartsMaterial)),
        ObstaclePartsScaleFactor(obstaclePartsScaleFactor),
        ObstaclePartsVelocityZAxis(obstaclePartsVelocityZAxis) {}
  const engine::Ref<engine::Material> ObstaclePartsMaterial;
  const float ObstaclePartsScaleFactor, ObstaclePartsVelocityZAxis;
};

class CarriedVFXParameters final : public VFXParameters {
 public:
  explicit CarriedVFXParameters(float speed) : Speed(speed) {}
  const float Speed;  // metres a second, along the effect's z axis
};

class BaseVFX : public engine::Component, public IPoolObject, public IVFXStopHandler {
 public:
  virtual void Play(const engine::Ref<VFXParameters>& parameters);

 protected:
  /// None when there are none: then nothing is left of the last time.
  virtual void ApplyParameters(const engine::Ref<VFXParameters>& parameters);
  void OnLateUpdate() override;

 private:
  engine::Ref<FollowTransformParameters> followTransformParameters;
  REFLECTED(BaseVFX);
};

/// Rests between two uses when a pool has made it. One that is part of something else, such as a gun, is
/// switched by its owner alone.
class ParticlesVFX : public BaseVFX {
 public:
  void InitByPool() override;
  bool CanBeUsed() const override;
  void Play(const engine::Ref<VFXParameters>& parameters) override;
  void Stop() override;  // what flies goes on

 protected:
  void OnLateUpdate() override;
  engine::Ref<engine::ParticleSystem> m_ParticleSystem;

 private:
  bool isPooled_ = false;
  REFLECTED(ParticlesVFX);
};

/// Pieces that look like what broke.
class ObstacleDestructionVFX final : public ParticlesVFX {
 protected:
  void ApplyParameters(const engine::Ref<VFXParameters>& parameters) override;
  REFLECTED(ObstacleDestructionVFX);
};

/// Flies on with the car that caused it, or nobody would see it: what its particles have as velocity.z are
/// shares of the car's speed.
class CarriedVFX final : public ParticlesVFX {
 public:
  void InitByPool() override;

 protected:
  void ApplyParameters(const engine::Ref<VFXParameters>& parameters) override;

 private:
  struct Part {
    engine::Ref<engine::ParticleSystem> particles;
    float share;
  };
  std::vector<Part> parts_;
  REFLECTED(CarriedVFX);
};

/// An authored motion; the end of its clip calls OnAnimationCompletedAnimatorCallback.
class BaseAnimationVFX : public BaseVFX {
 public:
  void InitByPool() override { Stop(); }
  bool CanBeUsed() const override;
  void Play(const engine::Ref<VFXParameters>& parameters) override;
  void Stop() override;
  void OnAnimationCompletedAnimatorCallback() { Stop(); }

 private:
  engine::Ref<engine::Animator> m_Animator;
  AnimatorPropertyHash animationToPlay;
  REFLECTED(BaseAnimationVFX);
};

}  // namespace Ortavia::VFX
