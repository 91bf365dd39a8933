/*
 * Fades the driving hint in and out frame by frame. Finger-up time and a first-race flag decide
 * whether it is needed, and only while input is active; steering clears the flag until the
 * component is enabled again.
 */
#include "Sources/game/UI/Windows/GameplayScreen/SteeringHint.h"

#include "Sources/game/Input/InputController.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "engine/host/Input.h"
#include "engine/host/Time.h"
#include "engine/ui/Graphic.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(SteeringHint) {
  BASE(Component);
  FIELD(words);
  FIELD(delay);
}

void SteeringHint::OnEnable() {
  isFirstRace_ = The::PlayerProfile()->CompletedRegularLevelsOnMainCounter() == 0;
  withoutFinger_ = 0;
  words->alpha = 0;
  The::EventManager()->PlayerInputMove.Subscribe<&SteeringHint::OnMoved>(this);
}
void SteeringHint::OnDisable() {
  The::EventManager()->PlayerInputMove.Unsubscribe<&SteeringHint::OnMoved>(this);
}

void SteeringHint::OnMoved(float aside) {
  // A move of 0 isn't steering yet.
  if (aside != 0) isFirstRace_ = false;
}

void SteeringHint::OnUpdate() {
  constexpr float fade = 0.2f;  // seconds
  withoutFinger_ = Input::IsHeld() ? 0 : withoutFinger_ + Time::Step();
  const bool isNeeded = The::InputController()->IsActive() && (isFirstRace_ || withoutFinger_ > delay);
  // A full fade takes 0.2 seconds: a step of 0.02 changes alpha by 0.1.
  words->alpha = MoveTowards(words->alpha, isNeeded ? 1 : 0, Time::Step() / fade);
}

}  // namespace Ortavia::Velodash
