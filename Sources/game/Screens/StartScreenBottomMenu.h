// The places that the player can go to from the start screen.
#pragma once

#include "Sources/game/Screens/StartScreenUI.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class DailyQuestsBottomButton;

/// It shows only what leads somewhere. Each feature has its place in the template, and switches it on.
class StartScreenBottomMenu : public engine::Component {
 public:
  engine::Ref<engine::Transform> buttonsHolder;
  engine::Ref<UI::AnimatedButton> storeButton, garageButton;
  engine::Ref<DailyQuestsBottomButton> dailyQuestsButton;
  engine::Ref<engine::SceneObject> garageNewIndicator, storeNewIndicator;

  void Init();
  void Dispose();
  void Show(const StartScreenUI::Parameters& parameters);

 protected:
  void OnDestroy() override { Dispose(); }

 private:
  void OnStoreButtonClicked();
  void OnGarageButtonClicked();
  void UpdateStoreNewIndicator();

  bool inited = false;
  engine::Subscriptions listens_;
  REFLECTED(StartScreenBottomMenu);
};

}  // namespace Ortavia::Velodash
