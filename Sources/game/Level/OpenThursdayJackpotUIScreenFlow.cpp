/*
 * Shows the jackpot event's own screen as one step of the flow after a race, handing it the event
 * that the constructor was given.
 */
#include "Sources/game/Level/OpenThursdayJackpotUIScreenFlow.h"

#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/UILiveOpsScreenThursdayJackpot.h"

namespace Ortavia::Velodash {

void OpenThursdayJackpotUIScreenFlow::Show() {
  using Screen = LiveOpsEvents::UILiveOpsScreenThursdayJackpot;
  auto parameters = engine::New<Screen::Parameters>();
  parameters->Event = event_;
  ShowOnly(engine::TypeOf<Screen>(), parameters);
}

}  // namespace Ortavia::Velodash
