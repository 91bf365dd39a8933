// What the picture and the physics may cost, to be tried out while the game runs.
#pragma once

#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "Sources/game/UI/Debug/DebugWidgets.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash::DebugUI {

class OptimizationDebugMenu : public DebugSubmenuBase {
 public:
  engine::Ref<engine::Text> deviceStatsLabel, fixedStepValueLabel, targetFPSValueLabel;
  engine::Ref<ButtonWithLabel> toggleMotionBlurButton, toggleShadowsButton;
  engine::Ref<ValueSliderControl> physicsSolverIterationsCountSliderControl, resolutionScaleSliderControl,
      shadersLODLevelSliderControl;

  void ToggleMotionBlur();
  void ToggleShadows();
  void IncreaseFixedTimestep() { ChangeFixedTimestep(0.001f); }
  void DecreaseFixedTimestep() { ChangeFixedTimestep(-0.001f); }
  void IncreaseTargetFPS() { ChangeTargetFPS(1); }
  void DecreaseTargetFPS() { ChangeTargetFPS(-1); }
  void SetShadowResolution(int pixels);

 protected:
  void InitInternal(DebugMenuUI& menu) override;
  void OnEnable() override;

 private:
  void ApplyPhysicsSolverIterationsCountChanges(float value);
  void ApplyResolutionScale(float scale);
  void ApplyShadersLODLevel(float value);
  engine::Task<> ShowDeviceStatsInNextFrame();

  void ChangeFixedTimestep(float by);  // seconds
  void ChangeTargetFPS(int by);
  void BuildDeviceStatsLabelText();
  void ShowValues();
  REFLECTED(OptimizationDebugMenu);
};

/// Goes from one shader level of detail to the next.
class ShadersGlobalLODSwitchButton : public engine::Component {
 public:
  std::vector<int> ShaderLODLevels{std::numeric_limits<int>::max(), 350};  // from the highest down

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  void OnButtonClicked();
  engine::Ref<engine::Text> buttonLabel;
  int currentShadersLODLevel = -1;  // that the label shows
  REFLECTED(ShadersGlobalLODSwitchButton);
};

}  // namespace Ortavia::Velodash::DebugUI
