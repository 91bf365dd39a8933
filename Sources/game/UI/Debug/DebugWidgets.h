// What the pages of the developers' menu are made of.
#pragma once

#include "engine/scene/Calls.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash::DebugUI {

class ButtonWithLabel : public engine::Button {
 public:
  engine::Ref<engine::Text> _label;
  engine::Calls onClick;  // after Clicked: ["@DebugMenuUI.CloseDebugMenu"]
  void SetLabel(std::string text) { _label->SetValue(std::move(text)); }

 protected:
  void OnCreate() override;

 private:
  void Call() { onClick(); }
  REFLECTED(ButtonWithLabel);
};

/// Buttons that code makes, for a list that only the game knows.
class ButtonGrid : public engine::Component {
 public:
  engine::Ref<ButtonWithLabel> button;  // a template

  engine::Ref<ButtonWithLabel> Add(std::string label, const engine::Action<>& clicked);
  void Clear();

 private:
  std::vector<engine::Ref<ButtonWithLabel>> buttons_;
  REFLECTED(ButtonGrid);
};

/// A slider, its number, and a button that applies it.
class ValueSliderControl : public engine::Component {
 public:
  engine::Event<float> SliderValueChanged, ApplyValueButtonClicked;
  engine::Ref<engine::Slider> slider;
  engine::Ref<engine::Text> sliderValueLabel;
  engine::Ref<engine::Button> applyValueButton;
  std::string format = "{0:0.##}";  // of the number

  float Value() const { return slider->Value(); }
  void SetValue(float value) { slider->SetValue(value); }
  void SetMinMaxValue(float min, float max);

 protected:
  void OnCreate() override;

 private:
  void OnSliderChanged(float value);
  void OnApplyClicked() { ApplyValueButtonClicked(Value()); }
  REFLECTED(ValueSliderControl);
};

/// Tells how far the finger has dragged the knob, at most 1 in any direction.
class DebugJoystick : public engine::UiComponent,
                      public engine::IPointerDown,
                      public engine::IPointerUp,
                      public engine::IDrag {
 public:
  engine::Event<engine::Vec2> OnValueChanged;
  float maxOffset = 1;  // of the knob, in halves of the joystick
  engine::Ref<engine::RectTransform> handle;

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;

 private:
  engine::Vec2 pressedAt_{0}, last_{0};
  REFLECTED(DebugJoystick);
};

class CarRotationClampingJobsToggleButton : public engine::Component {
 protected:
  void OnCreate() override;

 private:
  void Toggle();
  void ShowState();
  engine::Ref<engine::Text> buttonLabel;
  REFLECTED(CarRotationClampingJobsToggleButton);
};

}  // namespace Ortavia::Velodash::DebugUI
