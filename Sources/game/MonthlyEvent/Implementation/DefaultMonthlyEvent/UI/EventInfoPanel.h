// How much of the season's currency the player has, with a way to the season's information.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash::MonthlyEvent {

class EventInfoPanel : public engine::Component {
 public:
  engine::Event<> InfoShown;  // just before the popup is asked for

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ShowCount(int amount);
  void ShowInfo();
  engine::Ref<engine::Text> _currencyCount;
  engine::Ref<engine::Button> _infoButton;
  engine::Ref<engine::RectTransform> _currencyLayout;
  REFLECTED(EventInfoPanel);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
