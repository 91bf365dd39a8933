// With what anybody opens the garage, whichever layout it has.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

///   The::UIController()->ChangeScreenUIToGarage(parameters);
struct GarageScreenUI_B {
  struct Parameters : UIWindowParameters {};
};

}  // namespace Ortavia::Velodash
