/*
 * Keeps a list of the active canvases, fits the outermost ones to the screen and finds what to
 * draw and what is touched. Both go through Walk, which hands a CanvasState down the tree by
 * value, so that what a component applies reaches its own object and those below, but not its
 * siblings. A canvas with an order of its own is left out of the walk around it; InOrder lists it,
 * and its own walk begins with what StateAbove gathers from its parents.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <ranges>

#include "engine/core/Static.h"
#include "engine/host/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasPainter.h"

namespace engine {

static Static<std::vector<Canvas*>> active;  // in the order they came

void Canvas::Activated() {
  active->push_back(this);
  if (IsOutermost()) FitToScreen();
}

void Canvas::Deactivated() { std::erase(*active, this); }

bool Canvas::IsOutermost() const {
  Transform* parent = transform().Parent();
  return !parent || !Above(*parent);
}

Canvas* Canvas::Above(const Transform& transform) {
  // The search goes on to the root, as the last canvas found is the outermost. The object itself
  // counts, which is why IsOutermost starts at the parent.
  Canvas* outermost = nullptr;
  for (const Transform* t = &transform; t; t = t->Parent()) {
    if (Ref<Canvas> canvas = t->sceneObject().Get<Canvas>()) outermost = &*canvas;
  }
  return outermost;
}

float CanvasScaler::ScaleFor(Vec2 screen) {
  Vec2 scales = screen / referenceResolution;
  // The logarithms make double and half cancel out: scales of 2 and 0.5 with a match of 0.5 give
  // 1, where a plain mean would give 1.25.
  return std::exp2(LerpUnclamped(std::log2(scales.x), std::log2(scales.y), matchWidthOrHeight));
}

float Canvas::ScaleFactor() const {
  Vec2 screen = Screen::Size();
  Ref<CanvasScaler> scaler = Get<CanvasScaler>();
  return scaler && scaler->Enabled() ? scaler->ScaleFor(screen) : screen.x / 1080;
}

void Canvas::FitToScreen() {
  Vec2 screen = Screen::Size();
  float scale = ScaleFactor();
  rect().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  // Without a scaler, a screen of 1440 x 2960 has a scale of 1.333 and the canvas a size of 1080 x
  // 2220 units.
  rect().SetSizeDelta(screen / scale);
  rect().SetLocalScale(Vec3(scale));
  rect().SetPosition(Vec3(screen * rect().Pivot(), 0));
}

void Canvas::FitAllToScreen() {
  for (Canvas* canvas : *active) {
    if (canvas->IsOutermost()) canvas->FitToScreen();
  }
}

std::vector<Ref<Canvas>> Canvas::InOrder() {
  std::vector<Ref<Canvas>> canvases;
  for (Canvas* canvas : *active) {
    if (canvas->overrideSorting || canvas->IsOutermost()) canvases.push_back(canvas);
  }
  // Stable, so that among canvases of equal order the one activated later stays on top.
  std::ranges::stable_sort(canvases, {}, [](const Ref<Canvas>& canvas) { return canvas->sortingOrder; });
  return canvases;
}

// ---- One walk serves the picture and the touches. ----

static void ApplyAll(const SceneObject& object, CanvasState& state) {
  for (const Ref<Component>& component : object.Components()) {
    if (auto* part = QuickCast<UiComponent>(component.object())) part->Apply(state);
  }
}

static CanvasState StateAbove(const Canvas& canvas) {
  CanvasState state;
  Vec2 screen = Screen::Size();
  state.clip = {0, 0, screen.x, screen.y};
  std::vector<const Transform*> parents;
  // Starts above the canvas, because Walk applies the components of the canvas itself.
  for (const Transform* t = canvas.transform().Parent(); t; t = t->Parent()) parents.push_back(t);
  for (const Transform* parent : std::views::reverse(parents)) ApplyAll(parent->sceneObject(), state);
  return state;
}

/// Calls visit(component, state) for everything on a canvas, from back to front.
template <class Visit>
static void Walk(const SceneObject& object, CanvasState state, bool isRoot, const Visit& visit) {
  if (!object.ActiveInTree()) return;
  UiComponent* parts[16];
  int count = 0;
  for (const Ref<Component>& component : object.Components()) {
    auto* part = QuickCast<UiComponent>(component.object());
    if (!part || !component || count == std::ssize(parts)) continue;
    // The root may pass although it has its own order: this walk is its own. For others the whole
    // branch ends here.
    if (auto* canvas = QuickCast<Canvas>(part); canvas && canvas->overrideSorting && !isRoot) return;
    part->Apply(state);
    parts[count++] = part;
  }
  // Visiting starts when all parts have been applied, so their order on the object doesn't change
  // the state they see. Children come afterwards and lie on top.
  for (int i = 0; i < count; ++i) {
    if (parts[i]->IsActiveAndEnabled()) visit(*parts[i], state);
  }
  for (const Ref<SceneObject>& child : object.transform().Children()) Walk(*child, state, false, visit);
}

void Canvas::Paint(Painter& painter) const {
  float unitsToScreen = ScaleFactor();
  CanvasPainter places(painter, unitsToScreen * painter.PixelSize().x / Screen::Size().x);
  Walk(sceneObject(), StateAbove(*this), true, [&](UiComponent& part, const CanvasState& state) {
    // What has faded out entirely isn't drawn, yet Topmost doesn't ask for alpha and can still
    // find it.
    if (state.alpha <= 0 || state.clip.width <= 0 || state.clip.height <= 0) return;
    places.SetPlace(part.transform().ToWorld(), unitsToScreen, state.alpha, state.clip);
    part.Draw(places);
  });
}

static const bool hooked = Painter::OnScreen([](Painter& painter) {
  painter.SetSize(Screen::Size());
  for (const Ref<Canvas>& canvas : Canvas::InOrder()) canvas->Paint(painter);
});

Canvas::Hit Canvas::Topmost(Vec2 screenPoint) {
  for (const Ref<Canvas>& canvas : std::views::reverse(InOrder())) {
    Hit hit;
    Walk(canvas->sceneObject(), StateAbove(*canvas), true, [&](UiComponent& part, const CanvasState& state) {
      if (!state.blocksTouches || !state.touchable || !state.clip.Contains(screenPoint)) return;
      // The walk goes from back to front, so a later hit replaces an earlier one. One that isn't
      // interactable counts as well and hides what lies behind it.
      if (part.IsTouchedAt(screenPoint)) hit = {&part.sceneObject(), state.interactable};
    });
    if (hit.object) return hit;
  }
  return {};
}

// Applies the components from the root down to the object itself, included, so its own groups
// count too.
bool Canvas::IsInteractable(const SceneObject& object) {
  CanvasState state;
  std::vector<const Transform*> path;
  for (const Transform* t = &object.transform(); t; t = t->Parent()) path.push_back(t);
  for (const Transform* step : std::views::reverse(path)) ApplyAll(step->sceneObject(), state);
  return state.interactable;
}

REFLECT(CanvasScaler) {
  BASE(UiComponent);
  FIELD(referenceResolution);
  FIELD(matchWidthOrHeight);
}
REFLECT(Canvas) {
  BASE(UiComponent);
  FIELD(overrideSorting);
  FIELD(sortingOrder);
}

}  // namespace engine
