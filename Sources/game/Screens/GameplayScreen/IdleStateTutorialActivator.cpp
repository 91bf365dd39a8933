/*
 * Decides from race and input events when the swipe tutorial appears and goes. A single timer
 * leads to Show, and canDrive_ chooses between teaching a beginner and reminding an idle player.
 * Once the player has slid far enough, the tutorial is recorded in the profile and the second way
 * applies at once.
 */
#include "Sources/game/Screens/GameplayScreen/IdleStateTutorialActivator.h"

#include <algorithm>

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

static constexpr float timeToShow = 0.8f, timeToStand = 4;  // seconds
static constexpr float wayToSlide = 4;                      // metres: to another lane, and back
static constexpr float walkingPace = 10;                    // km/h

using Activator = IdleStateTutorialActivator;

Activator::IdleStateTutorialActivator() {
  const auto& completed = The::PlayerProfile()->CompletedTutorials();
  canDrive_ = std::ranges::find(completed, ETutorialType::SwipeToMoveTutorial) != completed.end();
  RaceEvents& events = *The::RaceEvents();
  listens_.To<&Activator::OnRaceStarted>(events.RaceStarted, this);
  listens_.To<&Activator::OnInputStateChanged>(events.PlayerInputStateChanged, this);
  listens_.To<&Activator::OnInputMove>(events.PlayerInputMove, this);
}

void Activator::OnRaceStarted() {
  isActive = true;
  ShowIn(canDrive_ ? timeToStand : timeToShow);
}

void Activator::OnInputStateChanged(bool isHeld) {
  // Stored before the checks, so a finger already down when the race starts counts for sliding.
  isInputActive = isHeld;
  if (!isActive || !canDrive_) return;
  if (isHeld) {
    Hide();
  } else {
    ShowIn(timeToStand);
  }
}

void Activator::OnInputMove(float aside) {
  if (!isActive || !isInputActive || canDrive_) return;
  // Both directions add up, also over several touches: 2 m left and 2 m back reach the 4 m needed.
  slid_ += std::abs(aside);
  if (slid_ < wayToSlide) return;
  canDrive_ = true;
  The::PlayerProfile()->OnTutorialShowed(ETutorialType::SwipeToMoveTutorial);
  Hide();
}

void Activator::ShowIn(float seconds) {
  // The previous timer is stopped first, so that only one can bring up the tutorial.
  if (idleStateTimer) idleStateTimer->Stop();
  idleStateTimer = CallActionDelayed(EUpdateLayer::Gameplay, Bind<&Activator::Show>(this), seconds);
}

void Activator::Show() {
  // Above 10 km/h the car isn't idle, so the check is put off by another 4 s.
  if (canDrive_ && The::PlayerCar()->SpeedInKmPerHour() > walkingPace) return ShowIn(timeToStand);
  The::UIController()->ShowTutorial(ETutorialType::SwipeToMoveTutorial);
}

void Activator::Hide() {
  // Needs a timer: callers get here only while isActive, and OnRaceStarted makes one as it sets
  // that.
  idleStateTimer->Stop();
  The::UIController()->ClearTutorialUIIfAny();
}

void Activator::Stop() {
  // Clearing the flag makes a second call, or one before any race, do nothing.
  if (std::exchange(isActive, false)) Hide();
}

}  // namespace Ortavia::Velodash
