// The way from the start screen to the season.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class UITimerController;

class BattlePassProgressButton : public engine::Component {
 public:
  engine::Ref<UI::AnimatedButton> openBattlepassButton;
  engine::Ref<engine::SceneObject> rewardAvailableIndicator;
  engine::Ref<engine::Text> textTimer, textCaption;  // the caption is the season's number
  engine::Ref<engine::Image> progressRing;           // on the way to the next stage

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnClicked();
  void Refresh();
  engine::Ref<UITimerController> _timerController;
  engine::Subscriptions listens_;
  REFLECTED(BattlePassProgressButton);
};

/// Shows the button only while there is a season to be seen.
class BattlePassWidgetContainer : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> _battlepassButtonGO;

 protected:
  void OnEnable() override;
  void OnDisable() override { listens_.Clear(); }

 private:
  void Refresh();
  engine::Subscriptions listens_;
  REFLECTED(BattlePassWidgetContainer);
};

}  // namespace Ortavia::Velodash
