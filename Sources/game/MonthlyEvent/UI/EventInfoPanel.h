// The way to the season's information, beside its currency.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Control.h"

namespace Ortavia::Velodash::MonthlyEvent {

class EventInfoPanel final : public engine::Component {
 public:
  engine::Event<> InfoShown;  // just before the popup is asked for

 protected:
  void OnCreate() override;

 private:
  void ShowInfo();
  engine::Ref<engine::Button> _infoButton;
  REFLECTED(EventInfoPanel);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
