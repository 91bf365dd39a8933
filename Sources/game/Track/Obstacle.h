// Something on the track that falls, moves, breaks or hurts.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "engine/sdk/System.h"

namespace Ortavia {
class BaseTimer;
}

namespace Ortavia::Velodash {

class ObstacleActivationBehaviourBase;
class ObstacleInteractionBehaviourBase;
class ObstacleWarningObject;

/// Its triggers tell it when a car comes near, sets it off, or hits it. In LevelObstacles while it is
/// enabled.
class Obstacle final : public engine::Component {
 public:
  enum class EInitialState : int { Default = 0, Disabled = 1, Activated = 2 };

  engine::Event<> Interacted;

  EInitialState initialState = EInitialState::Default;
  bool oneTimeInteraction = false;
  engine::Ref<engine::SceneObject> obstacleObject;  // what is seen of it
  engine::Ref<ObstacleWarningObject> warningObject;
  engine::Ref<ObstacleActivationBehaviourBase> activationBehaviour;
  Sound::SoundItemID activationSound;
  bool disableOnInteraction = false;
  float disableDelay = 0;  // seconds
  engine::Ref<ObstacleInteractionBehaviourBase> interactionBehaviour;
  std::string VFXOnInteraction;
  engine::Ref<engine::SceneObject> replaceObstacleObjectOnInteraction;
  bool useTaptickOnInteraction = false;
  engine::sdk::HapticPreset interactionHaptic = engine::sdk::HapticPreset::LightImpact;
  bool useTaptickOnActivation = false;
  engine::sdk::HapticPreset activationHaptic = engine::sdk::HapticPreset::LightImpact;
  bool m_IsDestructible = true;  // by a car that breaks through obstacles

  bool IsDestructible() const { return m_IsDestructible; }
  void ShowWarning();
  void Activate(bool useTaptic);
  void Interact(const engine::Ref<engine::SceneObject>& interactionSource, bool useTaptic);
  /// The solid ones that such a car passes through; those of an obstacle inside this one are its own.
  const std::vector<engine::Ref<engine::Collider>>& ObstacleColliders();

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Disappear();
  void FindColliders(engine::Transform& part);

  engine::Ref<BaseTimer> obstacleDisableTimer;
  bool isActivated = false, isInteracted = false, hasColliders_ = false;
  std::vector<engine::Ref<engine::Collider>> m_ObstacleColliders;
  REFLECTED(Obstacle);
};

}  // namespace Ortavia::Velodash
