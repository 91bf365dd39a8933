// What a part of a level does after a while.
#pragma once

#include "Sources/Common/Timers/BaseTimer.h"

namespace Ortavia::Velodash {

/// Stands still with the game. Nothing happens when the component was destroyed before.
template <auto Method, class T>
void CallLater(T& component, float seconds) {
  CallActionDelayed(EUpdateLayer::Gameplay,
                    {&engine::Nobody(),
                     [part = engine::Weak<T>(&component)] {
                       if (engine::Ref<T> living = part.Lock()) ((*living).*Method)();
                     }},
                    seconds);
}

}  // namespace Ortavia::Velodash
