// What the main panel of the developers' menu does to the race, to its cars and to its picture.
#pragma once

#include "Sources/game/UI/Debug/DebugWidgets.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash::DebugUI {

class DebugMenuUI;

class RaceDebugActions : public engine::Component {
 public:
  engine::Ref<DebugMenuUI> menu;
  engine::Ref<ButtonWithLabel> toggleBots, togglePlayerBot;

  void RespawnPlayer();
  void MakeInvulnerable();
  void RestartLevel();
  void ChooseBossAndLevel();
  void CompleteLevel() { Finish(false).Forget(); }
  void CompleteAndWinLevel() { Finish(true).Forget(); }
  /// From the next level on.
  void ToggleBots();
  void TogglePlayerBot();
  void ToggleZombiesBlood();

 protected:
  void OnCreate() override { ShowSwitches(); }

 private:
  engine::Task<> Finish(bool wins);
  engine::Task<> DriveByBot();
  void ShowSwitches();
  bool playerBot = false;
  engine::Subscription raceStarted_;
  REFLECTED(RaceDebugActions);
};

/// Puts one colour after the other in the place of the sky, to cut the cars out of a video. The next level
/// has its sky again.
class DebugChromakeyToggle : public engine::Component {
 public:
  engine::Ref<ButtonWithLabel> toggleChromakeyButton;

  void ToggleChromakey();

 protected:
  void OnCreate() override;

 private:
  void OnLevelTransitionCompleted();
  void ShowState();
  size_t currentChromakeyColorIndex = 0;  // of the next colour; 0: the sky is there
  engine::Subscriptions listens_;
  REFLECTED(DebugChromakeyToggle);
};

}  // namespace Ortavia::Velodash::DebugUI
