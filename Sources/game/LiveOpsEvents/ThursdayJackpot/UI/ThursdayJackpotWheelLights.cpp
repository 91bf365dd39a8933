/*
 * Animates the surroundings of the wheel through the alpha of images. The lights collect their
 * children's images at creation, and Play picks the pattern that OnUpdate then runs each frame on
 * its own clock. FollowRotationSpeed measures how fast its target turns, turns along and fades in
 * with the speed.
 */
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/ThursdayJackpotWheelLights.h"

#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash::LiveOpsEvents {

using Lights = ThursdayJackpotWheelLights;

REFLECT(ThursdayJackpotWheelLights) {
  BASE(Component);
  FIELD(idleBlinkSpeed);
  FIELD(idleMinAlpha);
  FIELD(idleMaxAlpha);
  FIELD(winBlinkSpeed);
  FIELD(winMinAlpha);
  FIELD(winMaxAlpha);
  FIELD(spinSpeed);
  FIELD(spinTailLength);
  FIELD(spinDirection);
}
REFLECT(FollowRotationSpeed) {
  BASE(Component);
  FIELD(target);
  FIELD(rotationMultiplier);
  FIELD(minSpeedToShow);
  FIELD(maxSpeed);
  FIELD(smoothFactor);
}

void Lights::OnCreate() {
  for (const auto& lamp : transform().Children()) lights.push_back(lamp->Get<Image>());
}

void Lights::Play(Pattern pattern) {
  pattern_ = pattern;
  time_ = 0;
}
void Lights::OnUpdate() {
  if (!pattern_) return;
  time_ += Time::Step();
  (this->*pattern_)();
}

// With a speed of 0.5 and alphas of 0.2 and 1, even lamps go from 0.2 to 1 in 0.5 s and are back
// after 1 s; odd lamps do the reverse.
void Lights::Blink(float speed, float min, float max) {
  const float way = PingPong(time_ / speed, 1);
  for (size_t i = 0; i < lights.size(); ++i)
    lights[i]->color.a = i % 2 == 0 ? Lerp(min, max, way) : Lerp(max, min, way);
}

void Lights::ShowSpin() {
  const int count = int(lights.size()), steps = int(time_ * spinSpeed);
  for (int i = 0; i < count; ++i) {
    // Of 12 lamps at step 4 clockwise, lamp 4 is the head; with a tail of 3, lamp 3 gets 2/3 and
    // lamp 2 gets 1/3. Lamp 5 gives -1, which wraps to 11 and stays dark.
    int behind = (spinDirection == SpinDirection::Clockwise ? steps - i : steps + i) % count;  // the spot
    if (behind < 0) behind += count;
    lights[size_t(i)]->color.a = behind < spinTailLength ? 1 - float(behind) / float(spinTailLength) : 0;
  }
}

void FollowRotationSpeed::OnCreate() {
  image_ = Get<Image>();
  image_->color.a = 0;
  if (target) lastAngle_ = target->LocalEuler().z;
}

void FollowRotationSpeed::OnLateUpdate() {
  const float step = Time::Step();
  if (!target || step <= 0) return;
  const float angle = target->LocalEuler().z, turned = DeltaAngle(std::exchange(lastAngle_, angle), angle);
  // A turn of 12 degrees in 0.02 s is 600 a second; from rest, a factor of 0.2 makes that 120.
  speed_ = Lerp(speed_, std::abs(turned) / step, smoothFactor);
  transform().Rotate({0, 0, turned * rotationMultiplier});
  image_->color.a = minSpeedToShow == maxSpeed ? 0 : InverseLerp(minSpeedToShow, maxSpeed, speed_);
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
