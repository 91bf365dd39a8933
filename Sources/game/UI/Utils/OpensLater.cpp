#include "Sources/game/UI/Utils/OpensLater.h"

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::UI {

void OpenLater(const Ref<AnimatedButton>& plate, float seconds) {
  constexpr Color locked{0.812f, 0.78f, 0.847f, 1};
  const Ref<Image> below = plate->Get<Image>();
  const Ref<SceneObject> object = SceneObject::MakeRect("Filling", &plate->transform());
  auto& place = static_cast<RectTransform&>(object->transform());
  place.SetAnchors(Vec2(0), Vec2(1));
  place.SetSizeDelta(Vec2(0));
  place.SetAsFirstSibling();
  const Ref<Image> filling = object->Add<Image>();
  filling->sprite = below->sprite;
  filling->color = std::exchange(below->color, locked);
  filling->fill = Image::Fill::Horizontal;
  filling->fillAmount = 0;
  filling->raycastTarget = false;
  plate->SetInteractable(false);
  Tween::Make(plate, seconds, [filling](float way) { filling->fillAmount = way; })
      ->SetEase(Ease::Linear)
      ->SetUnscaled()
      ->OnComplete({plate, [plate = &*plate, below = &*below, filling = &*filling] {
                      below->color = filling->color;
                      Destroy(Ref<SceneObject>(&filling->sceneObject()));
                      plate->SetInteractable(true);
                    }});
}

}  // namespace Ortavia::UI
