/*
 * Flies a second camera through the game while the main one is switched off. The joysticks, the
 * arrow keys and the slider write into m_FreeCameraInput, which m_FreeCameraBehaviour is built
 * with. OnEnable pauses the gameplay and makes the camera; OnDisable removes it and gives the hold
 * back to the menu. In between, the pause can be lifted, and the page then turns invisible but
 * stays active.
 */
#include "Sources/game/UI/Debug/Menus/DebugFreeCameraModeMenu.h"

#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Time/TimeScaleUtility.h"
#include "engine/core/Format.h"
#include "engine/host/Input.h"
#include "engine/host/Time.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

using Menu = DebugFreeCameraModeMenu;

REFLECT(DebugFreeCameraModeMenu) {
  BASE(DebugSubmenuBase);
  FIELD(fovSlider);
  FIELD(fovSliderText);
  FIELD(cameraMovementJoystick);
  FIELD(cameraRotationJoystick);
  FIELD(cameraMovementSensitivity);
  FIELD(cameraRotationSensitivity);
  METHOD(Unpause);
  METHOD(ResetCamera);
}

void Menu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  // Has to exist before the lines below, because SetFieldOfView and both joystick handlers write
  // into it.
  m_FreeCameraInput = New<FreeCameraInput>();
  m_FreeCameraBehaviour =
      New<FreeCameraBehaviour>(m_FreeCameraInput, cameraMovementSensitivity, cameraRotationSensitivity);
  // The slider reports only changes, so its starting value is passed on by hand.
  SetFieldOfView(fovSlider->Value());
  fovSlider->ValueChanged.Subscribe<&Menu::SetFieldOfView>(this);
  cameraMovementJoystick->OnValueChanged.Subscribe<&Menu::SetMovement>(this);
  cameraRotationJoystick->OnValueChanged.Subscribe<&Menu::SetRotation>(this);
}

void Menu::OnEnable() {
  // Asked before SetPaused pauses the layer itself, so that OnDisable resumes it only if it was
  // running before.
  wasGameplayPaused_ = GetUpdater(EUpdateLayer::Gameplay)->IsPaused();
  // The open menu has set the scale to 0. Here it is 1, and the paused Gameplay layer and a
  // physics step of 0 keep the game still instead.
  TimeScaleUtility::SetTimeScale(1);
  SetPaused(true);
  CreateDebugCamera();
}
void Menu::OnDisable() {
  RemoveDebugCamera();
  // Set directly, because SetPaused(false) would resume the gameplay even if it was paused before
  // the page opened.
  m_Paused = false;
  if (!wasGameplayPaused_) GetUpdater(EUpdateLayer::Gameplay)->Resume();
  TimeScaleUtility::SetTimeScale(0);  // the menu behind it goes on holding the game
}
void Menu::OnBackButtonClicked() {
  // Without the pause the page can't be seen but is still active, so a tap on its hidden button
  // must do nothing.
  if (m_Paused) DebugSubmenuBase::OnBackButtonClicked();
}

void Menu::SetPaused(bool paused) {
  m_Paused = paused;
  // Hidden by alpha rather than switched off, since OnUpdate has to go on looking for the touches
  // or the key that bring the page back.
  Get<CanvasGroup>()->alpha = paused ? 1 : 0;
  if (paused) {
    GetUpdater(EUpdateLayer::Gameplay)->Pause();
    Time::SetPhysicsStep(0);  // none runs
  } else {
    GetUpdater(EUpdateLayer::Gameplay)->Resume();
    TimeScaleUtility::ApplyTimeChanges();
  }
}

void Menu::OnUpdate() {
  const bool isTouched = Input::Touches().size() >= TouchesCountToPauseAndShowMenu;
  // Touches only pause, so fingers kept down don't flip the state in each frame. Space works both
  // ways.
  if ((isTouched && !m_Paused) || Input::WentDown(Key::Space)) TogglePause();
  FlyByKeys();
}
void Menu::Unpause() {
  if (m_Paused) TogglePause();
}

// ---- The camera ----

void Menu::CreateDebugCamera() {
  const Ref<Camera> main = The::CameraAnimator()->Camera();  // a window like the garage may have it off
  // Remembered so that RemoveDebugCamera can switch the same object on again.
  mainCamera_ = &main->sceneObject();
  m_DebugCamera = SceneObject::Make("[Debug Camera Pivot]");
  m_DebugCamera->transform().SetPose(main->transform().Position(), main->transform().Rotation());
  const auto pivot = m_DebugCamera->Add<CameraPivot>();

  const Ref<SceneObject> object = SceneObject::Make("[Debug Camera]", &m_DebugCamera->transform());
  object->transform().SetLocalPosition(main->transform().LocalPosition());
  object->transform().SetLocalRotation(main->transform().LocalRotation());
  object->SetTag(mainCamera_->Tag());  // sounds and signs over cars go by it
  pivot->cameraComponent = object->Add<Camera>();
  pivot->Camera()->SetBackgroundColor(main->BackgroundColor());
  mainCamera_->SetActive(false);

  m_FreeCameraBehaviour->SetCamera(pivot);
  m_FreeCameraBehaviour->Enable(false);
}
void Menu::RemoveDebugCamera() {
  // Stopped before the camera it flies is destroyed. The exchanges below leave null behind, so a
  // second call finds nothing more to destroy or switch on.
  m_FreeCameraBehaviour->Disable();
  if (m_DebugCamera) DestroyNow(std::exchange(m_DebugCamera, nullptr));
  if (mainCamera_) std::exchange(mainCamera_, nullptr)->SetActive(true);
}
// Only raises a flag in the input, and only during the pause; nothing moves here.
void Menu::ResetCamera() {
  if (m_Paused && The::CameraAnimator()) m_FreeCameraInput->NeedToReset = true;
}

// ---- How it flies ----

void Menu::FlyByKeys() {
  // Gives -1, 0 or 1. Both keys together cancel out: 1 - 1 = 0.
  const auto axis = [](Key less, Key more) {
    return float(Input::IsDown(more)) - float(Input::IsDown(less));
  };
  const Vec2 keys(axis(Key::Left, Key::Right), axis(Key::Down, Key::Up));
  // Passed on only when the keys change. Otherwise idle keys would write zero in each frame and
  // wipe out what the movement joystick has set.
  if (keys != std::exchange(keys_, keys)) SetMovement(keys);
}
void Menu::SetMovement(Vec2 value) {
  m_FreeCameraInput->HorizontalMovement = value.x;
  m_FreeCameraInput->VerticalMovement = value.y;
}
void Menu::SetRotation(Vec2 value) {
  m_FreeCameraInput->HorizontalRotation = value.x;
  m_FreeCameraInput->VerticalRotation = value.y;
}
void Menu::SetFieldOfView(float degrees) {
  fovSliderText->SetValue(Format("{0}", degrees));
  m_FreeCameraInput->FieldOfView = degrees;
}

}  // namespace Ortavia::Velodash::DebugUI
