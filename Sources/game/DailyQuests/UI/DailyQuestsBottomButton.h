// The way from the start screen to the daily quests.
#pragma once

#include "Sources/game/Screens/FeatureButton.h"

namespace Ortavia::Velodash {

class DailyQuestsBottomButton final : public FeatureButton {
 public:
  engine::Ref<UI::AnimatedButton> openDailyQuestsButton;
  engine::Ref<engine::SceneObject> alertMarker;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  int CompletedLevelsToUnlock() const override;
  bool IsUnlocked() const override;
  bool IsTimeInSync() const override;
  void Open() override;

 private:
  // Runs on enabling and as the handler of both events, so it reads everything anew and keeps no
  // state between calls.
  void UpdateState();
  // Filled in OnEnable and emptied in OnDisable, so neither event reaches a disabled button.
  engine::Subscriptions listens_;
  REFLECTED(DailyQuestsBottomButton);
};

}  // namespace Ortavia::Velodash
