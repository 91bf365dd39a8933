// The popups of live events.
#pragma once

#include "Sources/game/UI/Utils/UITimerController.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash::LiveOpsEvents {

class ILiveOpsEvent;

/// What every one of them is told.
struct LiveOpsEventPopupParameters : UIWindowParameters {
  LiveOpsEventPopupParameters() = default;
  explicit LiveOpsEventPopupParameters(engine::Ref<ILiveOpsEvent> event) : Event(std::move(event)) {}
  engine::Ref<ILiveOpsEvent> Event;
};

/// Says what an event is about, and counts down to its end. Begins as UI/Parts/EventPopup.
class UILiveOpsPopup : public UIPopupWindowBase {
 public:
  engine::Ref<engine::Text> labelTimer;

 protected:
  /// Unset when it was shown without one.
  engine::Ref<ILiveOpsEvent> Event() const;
  virtual UITimerController::Configuration TimeLeftFormat() const;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowHidden() override;
  /// Comes back when the explanation has hidden.
  void ShowTutorial(const engine::TypeInfo& tutorialType);

 private:
  engine::Ref<UITimerController> _timerController;
  REFLECTED(UILiveOpsPopup);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
