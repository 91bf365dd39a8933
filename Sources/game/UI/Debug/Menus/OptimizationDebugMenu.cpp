/*
 * Shows the device's data and lets the costs of picture and physics be changed during play.
 * Buttons act at once and redraw their labels through ShowValues, while a slider acts only when
 * its apply button is clicked. OnEnable reads the values in force back into the labels and
 * sliders, so changes made elsewhere appear when the page is opened again. The second component is
 * a button that steps through shader levels of detail and watches the global value by itself.
 */
#include "Sources/game/UI/Debug/Menus/OptimizationDebugMenu.h"

#include <cmath>

#include "Sources/game/Bundles/DriveSpaceCheckingUtility.h"
#include "Sources/game/Camera/CameraEffects.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/PlayerProfile/PlayerSettings.h"
#include "Sources/game/Services/ScreenResolutionService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Time/TimeScaleUtility.h"
#include "engine/core/Format.h"
#include "engine/physics/Physics.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

using Menu = OptimizationDebugMenu;

REFLECT(OptimizationDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(deviceStatsLabel);
  FIELD(fixedStepValueLabel);
  FIELD(targetFPSValueLabel);
  FIELD(toggleMotionBlurButton);
  FIELD(toggleShadowsButton);
  FIELD(physicsSolverIterationsCountSliderControl);
  FIELD(resolutionScaleSliderControl);
  FIELD(shadersLODLevelSliderControl);
  METHOD(ToggleMotionBlur);
  METHOD(ToggleShadows);
  METHOD(IncreaseFixedTimestep);
  METHOD(DecreaseFixedTimestep);
  METHOD(IncreaseTargetFPS);
  METHOD(DecreaseTargetFPS);
  METHOD(SetShadowResolution);
}
REFLECT(ShadersGlobalLODSwitchButton) {
  BASE(Component);
  FIELD(ShaderLODLevels);
}

void Menu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  // The ranges and handlers are set once here, while the positions of the sliders are refreshed by
  // each OnEnable.
  physicsSolverIterationsCountSliderControl->SetMinMaxValue(1, 200);
  physicsSolverIterationsCountSliderControl->ApplyValueButtonClicked
      .Subscribe<&Menu::ApplyPhysicsSolverIterationsCountChanges>(this);
  // The lower end keeps the scaled picture from shrinking to nothing.
  resolutionScaleSliderControl->SetMinMaxValue(0.1f, 1);
  resolutionScaleSliderControl->ApplyValueButtonClicked.Subscribe<&Menu::ApplyResolutionScale>(this);
  shadersLODLevelSliderControl->SetMinMaxValue(100, 600);
  shadersLODLevelSliderControl->ApplyValueButtonClicked.Subscribe<&Menu::ApplyShadersLODLevel>(this);
}

void Menu::OnEnable() {
  BuildDeviceStatsLabelText();
  ShowValues();
  const auto& resolution = The::ScreenResolutionService();
  physicsSolverIterationsCountSliderControl->SetValue(float(Physics::SolverIterations()));
  // The height is enough to find the scale, as ApplyResolutionScale multiplies both sides by the
  // same factor: 540 of 1080 gives 0.5.
  resolutionScaleSliderControl->SetValue(float(resolution->AppliedHeight()) /
                                         float(resolution->OriginHeight()));
  const int detail = Quality::ShaderDetail();
  // A detail of 0 lies outside the slider's range and is shown at its upper end, 600.
  shadersLODLevelSliderControl->SetValue(detail == 0 ? 600 : float(detail));
}

void Menu::BuildDeviceStatsLabelText() {
  const DeviceProfile& device = Device::Profile();
  const auto& resolution = The::ScreenResolutionService();
  // Sizes are written with the height before the width. Free space is turned from bytes into
  // megabytes, so 1048576 bytes read as 1.
  deviceStatsLabel->SetValue(
      Format("Graphics Tier: {0}\n", NameOf(The::PlayerSettings()->SelectedGraphicsTierType())) +
      Format("Resolution: {0}x{1}\n", resolution->OriginHeight(), resolution->OriginWidth()) +
      Format("Resolution Current: {0}x{1}\n", resolution->AppliedHeight(), resolution->AppliedWidth()) +
      Format("Ram: {0}\n", device.memoryMegabytes) +
      Format("Processor: {0} Cores: {1} Frequency: {2}\n", device.processor, device.processors,
             device.processorMegahertz) +
      Format("Graphics: {0} [{1}] Memory: {2}\n", device.graphics, device.graphicsVendor,
             device.graphicsMegabytes) +
      Format("Graphics API: {0}\n", device.graphicsApi) + Format("OS: {0}\n", device.systemName) +
      Format("Free Space: {0} Mb",
             float(DriveSpaceCheckingUtility::GetAvailableDriveSpaceForPersistentData()) / 1048576));
}
void Menu::ShowValues() {
  // The labels name what the next click will do, not the present state.
  toggleMotionBlurButton->SetLabel(The::CameraParameters().IsMotionBlurEnabled() ? "Disable Motion Blur"
                                                                                 : "Enable Motion Blur");
  toggleShadowsButton->SetLabel(Quality::HasShadows() ? "Disable Shadows" : "Enable Shadows");
  fixedStepValueLabel->SetValue(ToText(TimeScaleUtility::DefaultFixedDeltaTime(), "0.###"));
  targetFPSValueLabel->SetValue(std::to_string(Screen::FrameRateTarget()));
}

// ---- Switches and steps ----

void Menu::ToggleMotionBlur() {
  // This is a reference into the shared parameters, so the flip is seen by all who read them. The
  // running controller is told separately.
  bool& isEnabled = CameraParameters::Instance()->data.MotionBlurParameters.isMotionBlurEnabled;
  isEnabled = !isEnabled;
  The::CameraMotionBlurController()->SetIsMotionBlurEnabled(isEnabled);
  ShowValues();
}
void Menu::ToggleShadows() {
  Quality::SetHasShadows(!Quality::HasShadows());
  ShowValues();
}
void Menu::ChangeFixedTimestep(float by) {
  // One step is a millisecond: 0.02 becomes 0.021, and 0.04 stays where it is. The label has three
  // decimals, just enough to show a step.
  TimeScaleUtility::SetDefaultFixedDeltaTime(
      std::clamp(TimeScaleUtility::DefaultFixedDeltaTime() + by, 0.01f, 0.04f));
  ShowValues();
}
void Menu::ChangeTargetFPS(int by) {
  // Sync with the display would otherwise set the pace in place of the target. Nothing on this
  // page turns it on again.
  Screen::SetVSyncCount(0);
  // Any result outside 10 to 160 is pulled to the nearer end, so a target of -1 becomes 10 at the
  // first click either way.
  Screen::SetFrameRateTarget(std::clamp(Screen::FrameRateTarget() + by, 10, 160));
  ShowValues();
}

// ---- What is applied ----

void Menu::ApplyPhysicsSolverIterationsCountChanges(float value) { Physics::SetSolverIterations(int(value)); }
void Menu::ApplyResolutionScale(float scale) {
  const auto& resolution = The::ScreenResolutionService();
  // The scale is taken from the original size, not the applied one, so applying 0.5 twice still
  // gives half. Fractions are rounded up: 1125 at 0.5 becomes 563.
  resolution->ApplyResolution(int(std::ceil(float(resolution->OriginWidth()) * scale)),
                              int(std::ceil(float(resolution->OriginHeight()) * scale)),
                              resolution->FullScreenMode());
  // The text is rebuilt a frame later, so that it does not read the applied size in the very frame
  // of the request.
  ShowDeviceStatsInNextFrame().Forget();
}
Task<> Menu::ShowDeviceStatsInNextFrame() {
  co_await NextFrame(Point::Update, Life());
  BuildDeviceStatsLabelText();
}
void Menu::ApplyShadersLODLevel(float value) {
  Quality::SetShaderDetail(int(value));
  // The value is read back for the log, so the line tells what is in force and not what was asked
  // for.
  LogInfo(Format("Shaders LOD level set to: {0}", Quality::ShaderDetail()));
}
void Menu::SetShadowResolution(int pixels) {
  const Ref<Light> light = Scene::FindFirst<Light>();
  // Only the first light found is looked at. If there is none, or it is not a sun, the error is
  // logged and no shadow is changed.
  if (!light || light->kind != Light::Kind::Sun) return LogError("Can't find directional light");
  light->shadowResolution = pixels;
}

// ---- The level of detail ----

using LodButton = ShadersGlobalLODSwitchButton;

void LodButton::OnCreate() {
  buttonLabel = GetInChildren<Text>(true);
  Get<Button>()->Clicked.Subscribe<&LodButton::OnButtonClicked>(this);
}
void LodButton::OnLateUpdate() {
  const int detail = Quality::ShaderDetail();
  // The exchange stores the new value and returns the old one, so the text is written only on a
  // change. Looking each frame also catches changes made by the slider.
  if (detail == std::exchange(currentShadersLODLevel, detail)) return;
  buttonLabel->SetValue(detail == std::numeric_limits<int>::max() ? "MAX" : std::to_string(detail));
}
void LodButton::OnButtonClicked() {
  // With an empty list the size minus one would wrap round, and the remainder below would divide
  // by zero.
  if (ShaderLODLevels.empty()) return;
  // The search runs from the lowest level up to the first that is not below the detail in force,
  // stopping at the highest. With the default list, 400 passes 350 and stops at the maximum.
  size_t current = ShaderLODLevels.size() - 1;
  while (current > 0 && ShaderLODLevels[current] < Quality::ShaderDetail()) --current;
  // Steps one level down and wraps from the last to the first. With the default list, the maximum
  // leads to 350, and 350 back to the maximum.
  Quality::SetShaderDetail(ShaderLODLevels[(current + 1) % ShaderLODLevels.size()]);
}

}  // namespace Ortavia::Velodash::DebugUI
