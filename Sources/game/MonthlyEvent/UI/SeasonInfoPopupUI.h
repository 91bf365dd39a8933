// Says how long the season still runs.
#pragma once

#include "Sources/game/Data/MonthlyEvent/MonthlyEvent.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// Goes with the season.
class SeasonInfoPopupUI final : public UIPopupWindowBase {
 public:
  // The timer writes the remaining time here; it is filled through reflection.
  engine::Ref<engine::Text> _timeLeft;
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;

 protected:
  void OnWindowHidden() override;

 private:
  void OnStateChanged(const engine::Ref<MonthlyEvent>& season);
  // Unset while the window is hidden, and also when it was shown without a season.
  engine::Ref<UITimerController> _eventTimerController;
  // Holds the season's StateChanged from Show until the window is hidden.
  engine::Subscriptions listens_;
  REFLECTED(SeasonInfoPopupUI);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
