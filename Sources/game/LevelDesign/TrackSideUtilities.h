// Small things that levels and effects put together as they like.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/Common/Values/FloatRange.h"
#include "engine/core/Static.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Material.h"
#include "engine/sdk/System.h"

namespace engine {
class Animator;
class Collider;
class MeshRenderer;
class ParticleSystem;
class Texture;
}  // namespace engine

namespace Ortavia::Velodash {

// ---- Where things stay ----

/// Rides along on what it was attached to.
class Attachable final : public LayerComponent {
 public:
  float m_MinSnowballSizeRequired = 0;  // of what can take it along
  bool useTaptickOnAttach = false;
  engine::sdk::HapticPreset tapticImpactFeedback = engine::sdk::HapticPreset::LightImpact;

  void OnBecomeAttached(engine::Ref<engine::Transform> attachedTo);
  void UpdateObject(float deltaTime) override;

 private:
  engine::Vec3 attachedPosition{0}, targetScaleWhenObjectBecomesAttached{1};
  engine::Quat defaultRotation = engine::noTurn;
  engine::Ref<engine::Transform> attachedTo;
  REFLECTED(Attachable);
};

/// Falls, and stays where its lower end meets the road.
class StickableInGround final : public LayerComponent {
 public:
  float stickInPointYOffset = 0;  // metres above its origin
  bool clampYPosition = false;
  engine::Ref<engine::RigidBody> objectRigidbody;
  engine::Ref<engine::Collider> colliderToToggle;  // off while it falls

  void UpdateObject(float deltaTime) override;

 protected:
  void OnEnable() override;

 private:
  float groundHeight = 0;
  REFLECTED(StickableInGround);
};

class AutoDestroyer final : public engine::Component {
 public:
  float Timer = 1;  // seconds
  void Delete();

 protected:
  void OnCreate() override;
  REFLECTED(AutoDestroyer);
};

// ---- Pushes, whenever they are switched on ----

class ApplyForceAtPointToRigidbodyOnActivation final : public engine::Component {
 public:
  float forceAmount = 1;
  engine::ForceMode forceMode = engine::ForceMode::Force;
  float waitBeforeDisableTime = 3;            // seconds
  engine::Ref<engine::Transform> forcePoint;  // it looks where the push goes
  engine::Ref<engine::RigidBody> rigidBody;
  std::vector<engine::Ref<engine::SceneObject>> objectsToDisable;
  bool needRandomizeForceDirection = false;
  Vector3Range randomForceVectorOffset;

 protected:
  void OnEnable() override;

 private:
  engine::Routine DisableLater();
  engine::Routine disabling_;
  REFLECTED(ApplyForceAtPointToRigidbodyOnActivation);
};

class ApplyForceToRigidbodyOnActivation final : public engine::Component {
 public:
  engine::Vec3 forceDirection{0};
  float force = 0;
  engine::ForceMode forceMode = engine::ForceMode::Force;
  bool applyInLocalSpace = false;
  engine::Ref<engine::RigidBody> rigidBody;

 protected:
  void OnEnable() override;
  REFLECTED(ApplyForceToRigidbodyOnActivation);
};

// ---- Variety ----

/// Those that are there at the same time differ, as long as there are colours.
class RandomColorPicker final : public engine::Component {
 public:
  enum class ColorPropertyChangeMethodType : int { CreateMaterialInstance = 0, UseMaterialPropertyBlock = 1 };

  engine::Ref<engine::MeshRenderer> meshRenderer;
  ColorPropertyChangeMethodType colorChangeMethodType = ColorPropertyChangeMethodType::CreateMaterialInstance;
  std::string colorPropertyName;
  int materialIndex = 0;
  std::vector<engine::Color> colors;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  const char* Fault() const;
  int selectedColorIndex = -1;
  inline static engine::Static<std::set<int>> usedColorIndices;
  REFLECTED(RandomColorPicker);
};

/// Changes all that share the material.
class MaterialTextureRandomizer final : public engine::Component {
 public:
  engine::Ref<engine::Material> mat;
  std::vector<engine::Ref<engine::Texture>> textures;

  void Randomize();
  void Revert();

 protected:
  void OnCreate() override;
  void OnEnable() override { Randomize(); }
  void OnDisable() override { Revert(); }

 private:
  engine::Ref<engine::Texture> defaultTexture;
  REFLECTED(MaterialTextureRandomizer);
};

// ---- The lights at the start ----

class StartTrafficLightObjectReferences final : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> RedLight1, RedLight2, Orange, Green;
  REFLECTED(StartTrafficLightObjectReferences);
};

/// Clips call it; the lights stand on the track.
class StartTrafficLightAnimator final : public engine::Component {
 public:
  void Red1();
  void Red2();
  void Orange();
  void Green();

 protected:
  void OnEnable() override;

 private:
  engine::Ref<StartTrafficLightObjectReferences> startTrafficLightObjectReferences;
  REFLECTED(StartTrafficLightAnimator);
};

// ---- For calls of content ----

class SkydomeActiveState final : public engine::Component {
 public:
  void Enable();
  void Disable();
  REFLECTED(SkydomeActiveState);
};

class TapticPlayer final : public engine::Component {
 public:
  engine::sdk::HapticPreset haptic = engine::sdk::HapticPreset::MediumImpact;
  void Play();
  REFLECTED(TapticPlayer);
};

/// Both take away what still flies.
class PlayStopParticle final : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> particle;
  void Play();
  void Stop();
  REFLECTED(PlayStopParticle);
};

class PlayStopDoTweenAnimation final : public engine::Component {
 public:
  engine::Ref<engine::Animator> tweenAnimation;
  void Play();  // from its start
  void Stop();
  REFLECTED(PlayStopDoTweenAnimation);
};

}  // namespace Ortavia::Velodash
