/*
 * Small controls from which the debug pages are built. In OnCreate the buttons and the slider
 * subscribe to the engine's events, then pass clicks and values on through events of their own.
 * ButtonGrid makes buttons from a template, and the joystick turns a drag into a vector.
 */
#include "Sources/game/UI/Debug/DebugWidgets.h"

#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

REFLECT(ButtonWithLabel) {
  BASE(Button);
  FIELD(_label);
  FIELD(onClick);
}
REFLECT(ButtonGrid) {
  BASE(Component);
  FIELD(button);
}
REFLECT(ValueSliderControl) {
  BASE(Component);
  FIELD(slider);
  FIELD(sliderValueLabel);
  FIELD(applyValueButton);
  FIELD(format);
}
REFLECT(DebugJoystick) {
  BASE(UiComponent);
  FIELD(maxOffset);
  FIELD(handle);
}
REFLECT(CarRotationClampingJobsToggleButton) { BASE(Component); }

void ButtonWithLabel::OnCreate() { Clicked.Subscribe<&ButtonWithLabel::Call>(this); }

// The copy goes under the grid's own transform and is remembered in buttons_, so Clear destroys
// just what was added here.
Ref<ButtonWithLabel> ButtonGrid::Add(std::string label, const Action<>& clicked) {
  const Ref<ButtonWithLabel> added = Instantiate(button, &transform());
  added->SetLabel(std::move(label));
  added->Clicked += clicked;
  return buttons_.emplace_back(added);
}
void ButtonGrid::Clear() {
  for (const Ref<ButtonWithLabel>& added : buttons_) Destroy(Ref<SceneObject>(&added->sceneObject()));
  buttons_.clear();
}

// ---- Numbers ----

void ValueSliderControl::OnCreate() {
  // The slider reports changes only, so the starting number has to be written by hand.
  sliderValueLabel->SetValue(Format(format, Value()));
  slider->ValueChanged.Subscribe<&ValueSliderControl::OnSliderChanged>(this);
  applyValueButton->Clicked.Subscribe<&ValueSliderControl::OnApplyClicked>(this);
}
void ValueSliderControl::SetMinMaxValue(float min, float max) {
  slider->minValue = min;
  slider->maxValue = max;
}
void ValueSliderControl::OnSliderChanged(float value) {
  sliderValueLabel->SetValue(Format(format, value));
  SliderValueChanged(value);
}

// ---- The joystick ----

void DebugJoystick::OnPointerDown(const PointerEvent& event) { pressedAt_ = event.position; }
void DebugJoystick::OnDrag(const PointerEvent& event) {
  const Vec2 half = rect().Size() / 2.f;
  // Measured from where the finger went down, not from the middle. With a joystick 200 wide and a
  // scale factor of 2, a drag of 100 gives 100 / (100 * 2) = 0.5.
  Vec2 value = (event.position - pressedAt_) / (half * Canvas::Above(transform())->ScaleFactor());
  // A longer drag is cut to length 1 and keeps its direction: (3, 4) becomes (0.6, 0.8).
  if (glm::length(value) > 1) value = glm::normalize(value);
  handle->SetAnchoredPosition(half * value * maxOffset);
  // Listeners hear of changes only, so a finger at rest raises nothing.
  if (value != std::exchange(last_, value)) OnValueChanged(value);
}
void DebugJoystick::OnPointerUp(const PointerEvent&) {
  handle->SetAnchoredPosition(Vec2(0));
  last_ = Vec2(0);
  // Sent on every release. A listener that keeps the last value would otherwise go on moving.
  OnValueChanged(last_);
}

// ---- One switch ----

void CarRotationClampingJobsToggleButton::OnCreate() {
  buttonLabel = GetInChildren<Text>(true);
  Get<Button>()->Clicked.Subscribe<&CarRotationClampingJobsToggleButton::Toggle>(this);
  ShowState();
}
void CarRotationClampingJobsToggleButton::Toggle() {
  *CarMovementModule::UseJobForCarRotationClamping = !*CarMovementModule::UseJobForCarRotationClamping;
  ShowState();
}
// The label names what the next click does, so it says "Disable" while the jobs are on.
void CarRotationClampingJobsToggleButton::ShowState() {
  buttonLabel->SetValue(Format("{0} Car\nRotation Clamping\n Jobs",
                               *CarMovementModule::UseJobForCarRotationClamping ? "Disable" : "Enable"));
}

}  // namespace Ortavia::Velodash::DebugUI
