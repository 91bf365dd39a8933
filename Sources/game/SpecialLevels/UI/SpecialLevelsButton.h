// The way from the start screen to the missions.
#pragma once

#include "Sources/game/Screens/FeatureButton.h"

namespace Ortavia::Velodash {

// Adapts the common feature button to special levels, adding a coming soon mode and a marker for
// levels that wait to be played.
class SpecialLevelsButton final : public FeatureButton {
 public:
  engine::Ref<UI::AnimatedButton> openSpecialLevelsScreenButton;
  std::vector<engine::Ref<UI::ShortTimeNotificationUI>> comingSoonTipTweenAnimations;
  engine::Ref<engine::SceneObject> nowViewedLevelAlertMarker;
  // While this is true, IsUnlocked gives false whatever the player has completed.
  bool isComingSoonMode = true;  // there are no missions yet

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  int CompletedLevelsToUnlock() const override;
  bool IsUnlocked() const override;
  bool IsTimeInSync() const override;
  void Open() override;

 private:
  void UpdateState();
  void RefreshAlertMarkerState();
  void OnClicked();
  // Filled in OnEnable and emptied in OnDisable.
  engine::Subscriptions listens_;
  REFLECTED(SpecialLevelsButton);
};

}  // namespace Ortavia::Velodash
