// How an area of the game's events tells where it is found.
#pragma once

#include "Sources/Common/Events/GameEvent.h"

/// Beside its events, in Ortavia::Velodash: The::Name() is this part of The::EventManager().
#define EVENT_AREA(Name)           \
  namespace The {                  \
  engine::Ref<struct Name> Name(); \
  }                                \
  static_assert(true)

namespace Ortavia::Velodash {
using Events::GameEvent;
}
