/*
 * Passes updates to one current input module and turns the player's finger into acceleration and
 * sideways moves of the car. InputController calls the module only while it is active, and a
 * switch disables the old module before the new one is enabled. The car module compares the
 * finger's position between updates: it moves the car by the length of a drag, or at a steady rate
 * while the finger rests to one side.
 */
#include "Sources/game/Input/InputController.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/host/Input.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float referenceWidth = 1080;
static constexpr float minSwipeLength = 0.5f;  // of 1080 across the screen

InputController::InputController(Ref<RiruzuraVozav::Base::IUpdateSender> updateSender)
    : _updateSender(std::move(updateSender)) {
  // Must come before the subscription: OnUpdate uses the current module without a null check.
  SetIdleInputModule();
  _updateSender->OnUpdate().Subscribe<&InputController::OnUpdate>(this);
}

void InputController::SetCurrent(Ref<InputModuleBase> module) {
  // Null only in the call from the constructor. Setting the module that is already current
  // disables and enables it again, which ends a hold in the car module.
  if (_currentInputModule) _currentInputModule->OnDisable();
  module->OnEnable(_currentInputModule);
  _currentInputModule = std::move(module);
}

void InputController::OnUpdate(float) {
  if (_isActive) _currentInputModule->Update();
}

void PlayerCarControlInputModule::Update() {
  Ref<PlayerCarActor> car = The::PlayerCar();
  if (!Input::IsHeld()) return EndHold();
  // Where another finger rests when the first one is lifted is no drag.
  if (std::exchange(fingerId, Input::Touches().front().id) != Input::Touches().front().id) EndHold();
  // Positions are in pixels, lengths are compared in units of a 1080 wide screen. At a width of
  // 540 the factor is 2, so a drag of 10 pixels counts as 20.
  float x = Input::Position().x, toReference = referenceWidth / float(Screen::Width());
  if (!isTouchStarted) {
    lastSwipeDirection = ESwipeHorizontalDirection::None;
    isTouchStarted = true;
    touchLastXPosition = x;
    car->EnableAcceleration();
    The::RaceEvents()->PlayerInputStateChanged.Invoke(true);
  }
  const GlobalGameParameters& parameters = *GlobalGameParameters::Instance();
  float swipe = (x - touchLastXPosition) * toReference;
  // A shorter move leaves touchLastXPosition alone, so slow drags add up: at 0.3 units per update
  // the first does nothing and the second counts as 0.6.
  if (std::abs(swipe) >= minSwipeLength) {
    lastSwipeDirection = swipe > 0 ? ESwipeHorizontalDirection::Right : ESwipeHorizontalDirection::Left;
    Move(*car, swipe / parameters.SwipeLengthToOffsetByOneUnit);
    touchLastXPosition = x;
    return;
  }
  float fromMiddle = (x - float(Screen::Width()) / 2) * toReference;
  const FloatRange& range = parameters.ConstantLateralOffsetScreenXPositionRange;
  // The car goes on only towards the side of the last drag. With a range.min of 200, a finger at
  // 260 goes on after a drag to the right, one at -240 doesn't.
  bool goesOn = (lastSwipeDirection == ESwipeHorizontalDirection::Right && fromMiddle > range.min) ||
                (lastSwipeDirection == ESwipeHorizontalDirection::Left && fromMiddle < -range.min);
  if (goesOn) {
    float rate = parameters.ConstantLateralOffsetChangingSpeedRange.LerpRelativeToOtherRange(
        range, std::abs(fromMiddle));
    // The rate is per second, so the step time keeps the speed independent of the frame rate.
    Move(*car, (fromMiddle >= 0 ? rate : -rate) * Time::Step());
  } else {
    car->EnableAcceleration();  // a crash or a finger that was late may have stopped it
    The::RaceEvents()->PlayerInputMove.Invoke(0);
  }
}

void PlayerCarControlInputModule::Move(PlayerCarActor& car, float aside) {
  car.ChangeLaterOffsetByAmountAndEnableAcceleration(aside);
  The::RaceEvents()->PlayerInputMove.Invoke(aside);
}

void PlayerCarControlInputModule::EndHold() {
  // Runs on each update without a finger, whereas the events below are sent once per hold, thanks
  // to the exchange.
  if (The::PlayerCar()) The::PlayerCar()->StartStopping();
  if (!std::exchange(isTouchStarted, false)) return;
  The::RaceEvents()->PlayerInputMove.Invoke(0);
  The::RaceEvents()->PlayerInputStateChanged.Invoke(false);
}

// A disabled module gets no more updates, so a hold that is still on must end here; else the car
// would keep accelerating and listeners would still believe in a touch.
void PlayerCarControlInputModule::OnDisable() { EndHold(); }

}  // namespace Ortavia::Velodash
