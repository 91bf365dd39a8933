// What happens to windows.
#pragma once

#include <string>
#include <vector>

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

class UIWindowBase;
struct UIWindowData;

struct WindowEvents {
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowShowing;            // window
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowShown;              // window
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowTabSelected;        // window
  GameEvent<const std::string&> UIWindowShowingCustom;                    // name
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowHiding;             // window
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowHidden;             // window
  GameEvent<const UIWindowData&> UIWindowUnavailableToShowFromBackstack;  // data
  GameEvent<const std::string&> ButtonPressed;                            // the name that reports give it
  GameEvent<> CarDetailsTabOnUpgradeScreenIsDisplayed;
  GameEvent<const std::vector<int>&, const std::string&> CarOfferScreenShown;  // carIds, trigger
  GameEvent<bool> CarOfferScreenHidden;                                        // purchased
};

EVENT_AREA(WindowEvents);

}  // namespace Ortavia::Velodash
