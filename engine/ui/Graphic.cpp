/*
 * Narrows the state that an interface hands down its tree, and tests touches against a graphic's
 * rectangle. Each Apply changes the state it is given, so what stands above has already left its
 * mark.
 */
#include "engine/ui/Graphic.h"

#include "engine/scene/SceneObject.h"

namespace engine {

bool Graphic::IsTouchedAt(Vec2 screenPoint) const {
  if (!raycastTarget) return false;
  Vec3 local = transform().PointToLocal(Vec3(screenPoint, 0));
  return rect().Rect().Contains({local.x, local.y});
}

void CanvasGroup::Apply(CanvasState& state) const {
  if (!Enabled()) return;
  // Clip and touchable stay as they came: a mask or a disabled raycaster above still holds.
  if (ignoreParentGroups) state.alpha = 1, state.interactable = state.blocksTouches = true;
  state.alpha *= alpha;
  state.interactable &= interactable;
  state.blocksTouches &= blocksRaycasts;
}

void Mask::Apply(CanvasState& state) const {
  if (!Enabled()) return;
  Rect own = rect().WorldRect();
  Vec2 min = glm::max(state.clip.Min(), own.Min());
  // Without overlap the clip gets size 0, not a negative one: 0..10 with 20..30 gives 20..20.
  Vec2 max = glm::max(min, glm::min(state.clip.Max(), own.Max()));
  state.clip = {min.x, min.y, max.x - min.x, max.y - min.y};
}

void Raycaster::Apply(CanvasState& state) const { state.touchable &= Enabled(); }

REFLECT(UiComponent) { BASE(Component); }
REFLECT(Graphic) {
  BASE(UiComponent);
  FIELD(color);
  FIELD(raycastTarget);
}
REFLECT(CanvasGroup) {
  BASE(UiComponent);
  FIELD(alpha);
  FIELD(interactable);
  FIELD(blocksRaycasts);
  FIELD(ignoreParentGroups);
}
REFLECT(Mask) { BASE(UiComponent); }
REFLECT(Raycaster) { BASE(UiComponent); }

}  // namespace engine
