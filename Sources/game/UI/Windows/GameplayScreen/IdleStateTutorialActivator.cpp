/*
 * Times the swipe tutorial for one race. The race start sets a timer that shows it, and Stop
 * cancels the timer and clears what is shown, whether the player has slid far enough or finished.
 * Only sliding far enough is reported to the profile.
 */
#include "Sources/game/UI/Windows/GameplayScreen/IdleStateTutorialActivator.h"

#include <algorithm>

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

static constexpr float idleTime = 0.8f;  // seconds
static constexpr float wayToSlide = 4;   // metres: to another lane, and back

using Activator = IdleStateTutorialActivator;

Activator::IdleStateTutorialActivator() {
  const auto& completed = The::PlayerProfile()->CompletedTutorials();
  // Once it is completed nothing is subscribed, and the object stays idle.
  if (std::ranges::find(completed, ETutorialType::SwipeToMoveTutorial) != completed.end()) return;
  RaceEvents& events = *The::RaceEvents();
  listens_.To<&Activator::OnRaceStarted>(events.RaceStarted, this);
  listens_.To<&Activator::OnInputStateChanged>(events.PlayerInputStateChanged, this);
  listens_.To<&Activator::OnInputMove>(events.PlayerInputMove, this);
  listens_.To<&Activator::Stop>(events.PlayerFinished, this);
}

void Activator::OnRaceStarted() {
  isActive = true;
  idleStateTimer = CallActionDelayed(
      EUpdateLayer::Gameplay,
      {this, [] { The::UIController()->ShowTutorial(ETutorialType::SwipeToMoveTutorial); }}, idleTime);
}

void Activator::OnInputMove(float aside) {
  if (!isActive || !isInputActive) return;
  // Both directions add up: 2.5 metres right and 1.5 back left make the 4 that are needed.
  slid_ += std::abs(aside);
  if (slid_ < wayToSlide) return;
  The::PlayerProfile()->OnTutorialShowed(ETutorialType::SwipeToMoveTutorial);
  Stop();
}

void Activator::Stop() {
  // Before the race starts there is no timer yet; the flag keeps Stop from touching it.
  if (!std::exchange(isActive, false)) return;
  idleStateTimer->Stop();
  The::UIController()->ClearTutorialUIIfAny();
}

}  // namespace Ortavia::Velodash
