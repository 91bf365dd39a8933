// Switches for the events of days and weeks.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsBankVelodash.h"
#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "Sources/game/UI/Debug/DebugWidgets.h"

namespace Ortavia::Velodash::DebugUI {

/// Forced events last until the game ends.
class LiveOpsEventsDebugMenu : public DebugSubmenuBase {
 public:
  // Holds a button for each config, rebuilt by RefreshEvents.
  engine::Ref<ButtonGrid> events;
  engine::Ref<ButtonWithLabel> _toggleCollectablesButton;
  engine::Ref<engine::SceneObject> wordRallyDebugSection;  // while that event runs

  void EnableAllEvents() { SetAllEnabled(true); }
  void DisableAllEvents() { SetAllEnabled(false); }
  // Builds every button anew, which also picks up states that were changed elsewhere.
  void RefreshEvents();
  // Does not wait for the load, so the label may change some time after the click.
  void ToggleCollectables() { ToggleBank().Forget(); }
  void UnlockNextLetter();
  void CompleteCurrentStep();
  void CompleteAllSteps();

 protected:
  void InitInternal(DebugMenuUI& menu) override;
  void OnEnable() override;

 private:
  using Config = engine::Ref<LiveOpsEvents::LiveOpsEventConfig>;
  static LiveOpsEvents::LiveOpsEventsBankVelodash::Configs Configs();
  void SetAllEnabled(bool enabled);
  // Redraws the label of the clicked button alone, where SetAllEnabled rebuilds the list.
  void Toggle(const Config& config, ButtonWithLabel& button);
  // Needed after each rebuild of the events, or the section would show an earlier state.
  void RefreshSections();
  engine::Task<> ToggleBank();
  void ShowBank();
  REFLECTED(LiveOpsEventsDebugMenu);
};

}  // namespace Ortavia::Velodash::DebugUI
