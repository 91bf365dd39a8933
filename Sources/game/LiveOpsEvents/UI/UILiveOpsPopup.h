// The popups of live events.
#pragma once

#include "Sources/game/UI/Utils/UITimerController.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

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
  bool CanShowWindow() const override;
};

/// Says what an event is about, counts down to its end, and goes then. Begins as UI/Parts/EventPopup.
class UILiveOpsPopup : public UIPopupWindowBase {
 public:
  engine::Ref<engine::Text> labelTimer;

 protected:
  /// Unset when it was shown without one.
  engine::Ref<ILiveOpsEvent> Event() const;
  virtual UITimerController::Configuration TimeLeftFormat() const;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowHidden() override;
  virtual void OnEventCompleted() { Close(); }
  /// Comes back when the explanation has hidden.
  void ShowTutorial(const engine::TypeInfo& tutorialType);

 private:
  void OnLiveOpsEventCompleted(const engine::Ref<ILiveOpsEvent>& liveOpsEvent, engine::DateTime);

  engine::Ref<UITimerController> _timerController;
  engine::Subscriptions listens_;
  REFLECTED(UILiveOpsPopup);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
