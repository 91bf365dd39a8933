// Blinks, particles and textures that move.
#pragma once

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Values/FloatRange.h"
#include "engine/core/Curve.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
class Renderer;
}  // namespace engine

namespace Ortavia::Animations {

/// Changes one renderer alone, whoever shares its material. When that has gone, it leaves its layer.
class RendererAnimation : public engine::Object, public IRegisterableUpdatable {
 public:
  bool IsRegistered() const override { return isRegistered_; }
  void SetIsRegistered(bool registered) override { isRegistered_ = registered; }

 protected:
  bool LeavesWithout(const engine::Ref<engine::Renderer>& renderer) {
    if (!renderer) isRegistered_ = false;
    return !renderer;
  }

 private:
  bool isRegistered_ = false;
};

class MaterialColorBlinkAnimation final : public RendererAnimation {
 public:
  explicit MaterialColorBlinkAnimation(engine::Ref<engine::Renderer> renderer)
      : renderer(std::move(renderer)) {}
  /// One way lasts `colorChangeTime` seconds. Without a loop it blinks once.
  void Start(engine::Color defaultColor, engine::Color blinkColor, float colorChangeTime,
             engine::PropertyId colorPropertyID, bool multiplyColor, bool loop);
  /// From the material's own colour.
  void Start(engine::Color blinkColor, float colorChangeTime, engine::PropertyId colorPropertyID,
             bool multiplyColor, bool loop);
  void Stop();

  void UpdateObject(float deltaTime) override;
  bool CanBeRemovedFromUpdate() override { return LeavesWithout(renderer); }

 private:
  engine::Ref<engine::Renderer> renderer;
  engine::PropertyId colorPropertyID;
  engine::Color defaultColor, blinkColor;
  float colorChangeTime = 0, colorChangeTimer = 0;
  bool isLerpingToBlinkColor = false, isStarted = false, loop = false;
};

/// Switches a renderer off and on.
class RendererBlinker : public engine::Component, public ::IUpdatable {
 public:
  engine::Ref<engine::Renderer> rendererComponent;
  float activityTime = 0.5f, inactivityTime = 0.5f;  // seconds
  bool stopOnDisable = true;

  void StartBlinking();
  void Stop();
  void UpdateObject(float deltaTime) override;
  bool CanBeRemovedFromUpdate() override { return !isActive; }

 protected:
  void OnDisable() override;

 private:
  float timer = 0;
  bool isActive = false;
  REFLECTED(RendererBlinker);
};

/// Tints particles that start from now on; how clear they are stays.
class ParticlesColorAnimator final : public engine::Object {
 public:
  explicit ParticlesColorAnimator(engine::Ref<engine::ParticleSystem> particleSystem);
  void ResetColor() { LerpToColor({}, 0); }
  void SetColorRGB(engine::Color color) { LerpToColor(color, 1); }
  void LerpToColor(engine::Color color, float t);

 private:
  engine::Ref<engine::ParticleSystem> particleSystem;
  std::vector<engine::Color> initialColors;
};

/// How much is emitted, by a value from 0 to 1.
struct ParticlesEmissionAnimator {
  engine::Ref<engine::ParticleSystem> particlesSystem;
  FloatRange emissionRange;  // particles a second
  engine::Curve animationCurve = engine::Curve::Linear();

  void Activate();
  void Deactivate();
  void LerpParameters(float t);

  REFLECTED(ParticlesEmissionAnimator);
};

/// And how fast its time goes.
struct ParticlesEmissionAndSimulationSpeedAnimator : ParticlesEmissionAnimator {
  FloatRange simulationSpeedRange{1, 1};
  void LerpParameters(float t);

  REFLECTED(ParticlesEmissionAndSimulationSpeedAnimator);
};

}  // namespace Ortavia::Animations

namespace Ortavia {

/// Moves the texture.
class UVScrollAnimation final : public Animations::RendererAnimation {
 public:
  /// `texturePropertyID` is the vector that holds tiling and offset.
  void SetTarget(engine::PropertyId texturePropertyID, engine::Ref<engine::Renderer> meshRenderer);
  void SetScrollSpeed(engine::Vec2 speed) { scrollSpeed = speed; }  // of the texture's size a second
  void SetScrollSpeedU(float speed) { scrollSpeed.x = speed; }
  void SetScrollSpeedV(float speed) { scrollSpeed.y = speed; }

  void UpdateObject(float deltaTime) override;
  bool CanBeRemovedFromUpdate() override { return LeavesWithout(meshRenderer); }

 private:
  engine::Vec2 scrollSpeed{0};
  engine::PropertyId texturePropertyID;
  engine::Ref<engine::Renderer> meshRenderer;
  engine::Vec4 currentOffset{1, 1, 0, 0};
};

}  // namespace Ortavia
