// The way from the start screen to the daily discounts.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::UI {
class AnimatedButton;
class ShortTimeNotificationUI;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class DailyDiscountsButton : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> activeStateObject,
      inactiveStateObject;  // with the server's time, without it
  engine::Ref<UI::AnimatedButton> openDailyDiscountsButton;
  engine::Ref<engine::SceneObject> alertMarker, noInternetConnectionIcon;
  engine::Ref<UI::ShortTimeNotificationUI> noInternetConnectionHintAnimation;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override { listens_.Clear(); }

 private:
  void UpdateState();
  void OnClicked();
  engine::Subscriptions listens_;
  REFLECTED(DailyDiscountsButton);
};

}  // namespace Ortavia::Velodash
