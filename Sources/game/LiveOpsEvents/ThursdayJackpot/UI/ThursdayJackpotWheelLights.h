// What moves around the jackpot's wheel.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace Ortavia::Velodash::LiveOpsEvents {

/// The lamps are its children, clockwise. Every second one blinks against the others, or a spot with a tail
/// runs around.
class ThursdayJackpotWheelLights : public engine::Component {
 public:
  enum class SpinDirection : int { Clockwise = 0, CounterClockwise = 1 };

  float idleBlinkSpeed = 0.5f, idleMinAlpha = 0.2f, idleMaxAlpha = 1;  // speeds: seconds from dark to light
  float winBlinkSpeed = 0.3f, winMinAlpha = 0.3f, winMaxAlpha = 1;
  float spinSpeed = 10;    // lamps a second
  int spinTailLength = 3;  // the head included
  SpinDirection spinDirection = SpinDirection::Clockwise;

  void PlayIdleAnimation() { Play(&ThursdayJackpotWheelLights::ShowIdle); }
  void PlaySpinAnimation() { Play(&ThursdayJackpotWheelLights::ShowSpin); }
  void PlayWinAnimation() { Play(&ThursdayJackpotWheelLights::ShowWin); }

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  using Pattern = void (ThursdayJackpotWheelLights::*)();
  void Play(Pattern pattern);
  void ShowIdle() { Blink(idleBlinkSpeed, idleMinAlpha, idleMaxAlpha); }
  void ShowWin() { Blink(winBlinkSpeed, winMinAlpha, winMaxAlpha); }
  void ShowSpin();
  void Blink(float speed, float min, float max);

  std::vector<engine::Ref<engine::Image>> lights;
  Pattern pattern_ = nullptr;
  float time_ = 0;  // seconds of the pattern
  REFLECTED(ThursdayJackpotWheelLights);
};

/// A picture that turns with the wheel, and is seen as it gets fast.
class FollowRotationSpeed : public engine::Component {
 public:
  engine::Ref<engine::Transform> target;
  float rotationMultiplier = 1;
  float minSpeedToShow = 1, maxSpeed = 360;  // degrees a second: from where on it is seen, and wholly
  float smoothFactor = 0.2f;                 // how much of a change each frame takes over

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  engine::Ref<engine::Image> image_;
  float lastAngle_ = 0, speed_ = 0;
  REFLECTED(FollowRotationSpeed);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
