// A value that is dragged.
#pragma once

#include "engine/ui/Control.h"

namespace engine {

class Slider : public Control, public IDrag {
 public:
  Event<float> ValueChanged;
  Ref<RectTransform> fill;    // its right edge follows the value
  Ref<RectTransform> handle;  // its middle does
  float minValue = 0, maxValue = 1;
  bool wholeNumbers = false;

  float Value() const { return value; }
  void SetValue(float value);
  void SetWithoutNotify(float value);

  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

 protected:
  void OnEnable() override;

 private:
  void SetFrom(Vec2 screenPoint);
  void Show();

  float value = 0;
  REFLECTED(Slider);
};

}  // namespace engine
