#include "Sources/game/UI/Windows/CountdownScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(CountdownScreenUI) { BASE(UIScreen); }

}  // namespace Ortavia::Velodash
