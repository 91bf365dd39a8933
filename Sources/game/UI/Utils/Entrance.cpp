/*
 * Moves and scales a rectangle from an offset start to the place and scale it had when it was
 * enabled, with one tween per enabling.
 */
#include "Sources/game/UI/Utils/Entrance.h"

#include "engine/scene/RectTransform.h"

namespace Ortavia::UI {

REFLECT(Entrance) {
  BASE(Component);
  FIELD(from);
  FIELD(fromScale);
  FIELD(delay);
  FIELD(apart);
  FIELD(seconds);
  FIELD(ease);
}

void Entrance::OnEnable() {
  place_ = static_cast<engine::RectTransform&>(transform()).AnchoredPosition();
  scale_ = transform().LocalScale();
  Show(0);
  // Siblings start in turn: with delay 0.1 and apart 0.05, the one at index 3 waits 0.25 seconds.
  tween_ = engine::Tween::Make(this, seconds, [this](float way) { Show(way); })
               ->SetDelay(delay + apart * float(transform().SiblingIndex()))
               ->SetEase(ease)
               ->SetUnscaled();
}
void Entrance::OnDisable() {
  // The next OnEnable reads the current place as the goal, so an interrupted glide must end there
  // first.
  if (tween_->IsRunning()) Show(1);
  tween_->Kill();
}

void Entrance::Show(float way) {
  // With from.x = 100, way 0.25 leaves it 75 units off.
  if (from != engine::Vec2(0)) {
    static_cast<engine::RectTransform&>(transform()).SetAnchoredPosition(place_ + from * (1 - way));
  }
  if (fromScale != engine::Vec2(1)) {
    transform().SetLocalScale(scale_ * engine::Vec3(fromScale + (engine::Vec2(1) - fromScale) * way, 1));
  }
}

}  // namespace Ortavia::UI
