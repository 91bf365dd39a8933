/*
 * Shows the name of a collected booster as a text that rises and fades. The component's own object
 * is never animated: each pickup with a name makes a copy beside it, and tweens move and fade that
 * copy. _activeTextFieldsCount holds the number of copies that have not faded out yet and sets how
 * long the next one waits.
 */
#include "Sources/game/Boosters/UI/UIBoosterNameHint.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/animation/Tween.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UIBoosterNameHint) {
  BASE(Component);
  FIELD(_boosterNameText);
  FIELD(_canvasGroup);
}

using Hint = UIBoosterNameHint;

/// Empty for those without a hint.
static std::string HintFor(EBoosterType type) {
  using Localization::Localizer;
  // A new booster type needs a case here, even if it has no hint, or its pickup throws.
  switch (type) {
    case EBoosterType::CollectableMagnet:
      return Localizer::Localize("magnet", "Magnet");
    case EBoosterType::CollectableCurrencyX2:
      return Localizer::Localize("cash_x2", "X2 Cash");
    case EBoosterType::CollectableNitro:
      return Localizer::Localize("nitro", "Nitro");
    case EBoosterType::CollectableShield:
      return Localizer::Localize("shield", "Shield");
    case EBoosterType::Shield:
    case EBoosterType::Nitro:
    case EBoosterType::None:
      return "";
    default:
      throw ArgumentError(Format("Booster type {0} not implemented", NameOf(type)));
  }
}

// The template stays unseen, and its copies are unseen too while they wait for their turn.
void Hint::OnCreate() { _canvasGroup->alpha = 0; }
void Hint::OnEnable() {
  listens_.To<&Hint::OnPlayerBoosterCollected>(The::RaceEvents()->PlayerBoosterCollected, this);
}
void Hint::OnDisable() { listens_.Clear(); }

void Hint::OnPlayerBoosterCollected(EBoosterType type) {
  if (std::string name = HintFor(type); !name.empty()) Fly(name);
}

void Hint::Fly(const std::string& name) {
  Ref<Hint> hint = Instantiate(Ref<Hint>(this), transform().Parent());
  hint->SetEnabled(false);  // it must not listen itself
  hint->_boosterNameText->SetValue(name);
  hint->sceneObject().SetName(Format("BoosterHint_{0}", _activeTextFieldsCount));
  // The count is read before it grows: the first hint starts at once, a second that comes while
  // the first is up waits 1 second, a third 2.
  const float delay = float(_activeTextFieldsCount++);
  Ref<CanvasGroup> group = hint->_canvasGroup;
  // The inner lambdas hold their own reference to the group, because the tweens go on after Fly
  // has returned.
  auto fade = [&](float to) {
    return Tween::To(
        group, [=] { return group->alpha; }, [=](float alpha) { group->alpha = alpha; }, to, 0.3f);
  };
  Tween::Move(hint->transform(), hint->transform().LocalPosition() + Vec3(0, 300, 0), 2)
      ->SetDelay(delay)
      ->SetEase(Ease::OutQuad);
  // Counted from the delay, the text appears between 0.1 and 0.4 seconds, stops rising at 2 and
  // fades between 2.5 and 2.8.
  fade(1)->SetDelay(delay + 0.1f)->SetEase(Ease::OutQuad);
  fade(0)
      ->SetDelay(delay + 2.5f)
      ->SetEase(Ease::InQuad)
      ->OnComplete({this, [this, object = Ref<SceneObject>(&hint->sceneObject())] {
                      // The place in the queue is free as soon as the text is invisible, whenever
                      // its object goes.
                      --_activeTextFieldsCount;
                      Destroy(object, 3);
                    }});
}

}  // namespace Ortavia::Velodash
