// A camera that flies anywhere, while the race stands still or goes on.
#pragma once

#include "Sources/game/Camera/CameraBehaviours.h"
#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "Sources/game/UI/Debug/DebugWidgets.h"
#include "engine/render/Camera.h"

namespace Ortavia::Velodash::DebugUI {

/// Opens with the race at a stand. Joysticks fly the camera, or the arrow keys; the space bar lets the race
/// go on, or three fingers stop it again. While it runs, nothing of the page is seen.
class DebugFreeCameraModeMenu : public DebugSubmenuBase {
 public:
  static constexpr int TouchesCountToPauseAndShowMenu = 3;

  engine::Ref<engine::Slider> fovSlider;
  engine::Ref<engine::Text> fovSliderText;
  engine::Ref<DebugJoystick> cameraMovementJoystick, cameraRotationJoystick;
  float cameraMovementSensitivity = 30;  // metres a second
  float cameraRotationSensitivity = 90;  // degrees a second

  void Unpause();
  void ResetCamera();

 protected:
  void InitInternal(DebugMenuUI& menu) override;
  void OnBackButtonClicked() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  void TogglePause() { SetPaused(!m_Paused); }
  void SetPaused(bool paused);
  void CreateDebugCamera();
  void RemoveDebugCamera();
  void FlyByKeys();
  void SetMovement(engine::Vec2 value);
  void SetRotation(engine::Vec2 value);
  void SetFieldOfView(float degrees);

  bool m_Paused = false;
  bool wasGameplayPaused_ = false;  // before the page was opened
  engine::Vec2 keys_{0};            // that are down, as a direction
  engine::Ref<FreeCameraInput> m_FreeCameraInput;
  engine::Ref<FreeCameraBehaviour> m_FreeCameraBehaviour;
  engine::Ref<engine::SceneObject> m_DebugCamera, mainCamera_;
  REFLECTED(DebugFreeCameraModeMenu);
};

}  // namespace Ortavia::Velodash::DebugUI
