/*
 * Turns a click on the info button into a call to the listeners of InfoShown and then a request
 * for SeasonInfoPopupUI in the current context.
 */
#include "Sources/game/MonthlyEvent/UI/EventInfoPanel.h"

#include "Sources/game/MonthlyEvent/UI/SeasonInfoPopupUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(EventInfoPanel) {
  BASE(Component);
  FIELD(_infoButton);
}

void EventInfoPanel::OnCreate() { _infoButton->Clicked.Subscribe<&EventInfoPanel::ShowInfo>(this); }
void EventInfoPanel::ShowInfo() {
  InfoShown();
  The::UIController()->ShowPopupInCurrentContext<SeasonInfoPopupUI>();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
