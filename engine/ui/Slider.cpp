/*
 * Turns a press or a drag into a number between minValue and maxValue and moves fill and handle to
 * match. A pointer goes through SetFrom to SetValue, which raises ValueChanged when the number
 * differs; SetWithoutNotify does the same work silently.
 */
#include "engine/ui/Slider.h"

namespace engine {

void Slider::OnEnable() { Show(); }

void Slider::SetWithoutNotify(float next) {
  // std::clamp needs its bounds in order, and minValue may be the larger one, as in a slider from
  // 10 to 0.
  next = std::clamp(next, std::min(minValue, maxValue), std::max(minValue, maxValue));
  value = wholeNumbers ? float(RoundToInt(next)) : next;
  Show();
}

void Slider::SetValue(float next) {
  float before = value;
  SetWithoutNotify(next);
  if (value != before) ValueChanged(value);
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Control::OnPointerDown(event);
  if (IsInteractable()) SetFrom(event.position);
}

void Slider::OnDrag(const PointerEvent& event) {
  if (IsInteractable()) SetFrom(event.position);
}

void Slider::SetFrom(Vec2 screenPoint) {
  Vec3 local = transform().PointToLocal(Vec3(screenPoint, 0));
  Rect place = rect().Rect();
  if (place.width > 0)
    SetValue(LerpUnclamped(minValue, maxValue, Clamp01((local.x - place.x) / place.width)));
}

void Slider::Show() {
  float share = InverseLerp(minValue, maxValue, value);
  if (fill) fill->SetAnchors(fill->AnchorMin(), {share, fill->AnchorMax().y});
  if (handle) handle->SetAnchors({share, handle->AnchorMin().y}, {share, handle->AnchorMax().y});
}

REFLECT(Slider) {
  BASE(Control);
  FIELD(fill);
  FIELD(handle);
  FIELD(minValue);
  FIELD(maxValue);
  FIELD(wholeNumbers);
  FIELD(value);
}

}  // namespace engine
