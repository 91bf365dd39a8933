// The way from the start screen to the ladder.
#pragma once

#include "Sources/game/Leaderboards/LeaderboardsService.h"
#include "Sources/game/UI/Utils/SimpleTooltip.h"
#include "Sources/game/UI/Utils/UITimerController.h"

namespace Ortavia::Velodash {

/// Tells when the season ends, and whether the prizes of an earlier one wait. Its object is seen while the
/// player is on a ladder.
class UILeaderboardMainScreenWidget : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> notificationBadge;
  engine::Ref<UI::SimpleTooltip> endingSoonTooltip;  // once until the game ends
  std::vector<engine::Ref<engine::Text>> timerTexts;

  void OpenLeaderboardsScreen();
  /// Its owner calls this each time that the screen is shown.
  void UpdateVisibility();

 protected:
  void OnCreate() override;
  void OnEnable() override { StartTimer(); }
  void OnDisable() override { _timerController = nullptr; }

 private:
  engine::Task<> UpdateLadderData();
  void UpdateBadge();
  void StartTimer();
  engine::TimeSpan GetTimeLeft() const;
  void UpdateTimerFromController(std::string text);
  void TryShowEndingSoonTooltip();

  engine::Ref<UITimerController> _timerController;
  engine::Subscriptions listens_;
  REFLECTED(UILeaderboardMainScreenWidget);
};

}  // namespace Ortavia::Velodash
