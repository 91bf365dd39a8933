// What stands for a live event on the start screen.
#pragma once

#include "Sources/game/UI/Utils/UITimerController.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
}
namespace Ortavia::Velodash {
class UIWindowParameters;
}

namespace Ortavia::Velodash::LiveOpsEvents {

class ILiveOpsEvent;

/// Tells the time left, and leads to the popup of an event that has one.
class UILiveOpsWidget : public engine::Component {
 public:
  engine::Ref<UI::AnimatedButton> _button;
  engine::Ref<engine::Text> textTimeLeft;

  /// Who overrides it calls this one first.
  virtual void Setup(const engine::Ref<ILiveOpsEvent>& liveOpsEvent);
  /// After that, and then every second.
  virtual void Refresh() {}
  const engine::Ref<ILiveOpsEvent>& Event() const { return _liveOpsEvent; }

 protected:
  void OnCreate() override;
  virtual void HandleOnButtonClicked();
  /// Once, however often it is pressed until the popup has gone.
  void Open(const engine::TypeInfo& popupType);

 private:
  engine::Ref<ILiveOpsEvent> _liveOpsEvent;
  engine::Ref<UITimerController> _timerController;
  engine::Ref<UIWindowParameters> opened_;
  REFLECTED(UILiveOpsWidget);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
