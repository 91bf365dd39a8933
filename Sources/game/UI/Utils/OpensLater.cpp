/*
 * Locks a plate for a while by laying a filling over it that grows to full width. The filling
 * borrows the plate's colour, and its OnDisable gives it back. Both ways out, the finished tween
 * and a plate switched off early, go through there.
 */
#include "Sources/game/UI/Utils/OpensLater.h"

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::UI {

REFLECT(OpensLater) {
  BASE(Component);
  FIELD(seconds);
}

namespace {
/// Lies over the plate and takes its touches, until it is full or the plate is switched off.
struct PlateFilling : Image, IPointerClick {
  Ref<Image> plate;
  void OnPointerClick(const PointerEvent&) override {}
  void OnDisable() override {
    // The exchange empties plate, so the colour is given back once even if this runs again.
    if (const Ref<Image> below = std::exchange(plate, nullptr)) below->color = color;
    Destroy(Ref<SceneObject>(&sceneObject()));
  }
  REFLECTED(PlateFilling);
};
}  // namespace
REFLECT(PlateFilling) { BASE(Image); }

// The plate needs an Image, and no filling may still be running on it: its colour would be the
// locked one, and that would be borrowed and given back.
void OpenLater(const Ref<AnimatedButton>& plate, float seconds) {
  constexpr Color locked{0.812f, 0.78f, 0.847f, 1};
  const Ref<Image> below = plate->Get<Image>();
  const Ref<SceneObject> object = SceneObject::MakeRect("Filling", &plate->transform());
  auto& place = static_cast<RectTransform&>(object->transform());
  // Anchors at both corners and no extra size make it cover the plate; as first sibling it stays
  // behind the plate's other children.
  place.SetAnchors(Vec2(0), Vec2(1));
  place.SetSizeDelta(Vec2(0));
  place.SetAsFirstSibling();
  const Ref<PlateFilling> filling = object->Add<PlateFilling>();
  filling->plate = below;
  filling->sprite = below->sprite;
  filling->color = std::exchange(below->color, locked);
  filling->fill = Image::Fill::Horizontal;
  filling->fillAmount = 0;
  Tween::Make(filling, seconds, [filling = &*filling](float way) { filling->fillAmount = way; })
      ->SetEase(Ease::Linear)
      ->SetUnscaled()
      ->OnComplete({filling, [object = &*object] { Destroy(Ref<SceneObject>(object)); }});
}

}  // namespace Ortavia::UI
