// Gives the reward of a step in the popup that fits it.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEventStep.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash::MonthlyEvent {

struct MonthlyEventStepRewardScreenFlow {
  /// Ends when the popup has gone. The step is collected together with its reward, and never twice: whoever
  /// asks again meanwhile is answered at once.
  static engine::Task<> ShowAndAwaitAsync(engine::Ref<DefaultMonthlyEventStep> step,
                                          OpenType openType = OpenType::Manual);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
