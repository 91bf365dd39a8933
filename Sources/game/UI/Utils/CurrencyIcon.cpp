/*
 * Shows a currency as an instantiated prefab or as a sprite in a new child image, whichever the
 * first matching locator refers to. Both load asynchronously, and request_ tells a load that is
 * still wanted from one that a later call or the destruction has overtaken.
 */
#include "Sources/game/UI/Utils/CurrencyIcon.h"

#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CurrencyIcon) {
  BASE(UiComponent);
  FIELD(locators);
}

Task<> CurrencyIcon::SetCurrencyAsync(ECurrencyType type, CancelToken ct) {
  auto locator = std::ranges::find(locators, type, [](const auto& one) { return one->GetCurrencyType(); });
  if (locator == locators.end()) co_return;
  const CurrencyIconReference icon = (*locator)->GetIconReference();
  Release();  // also what is still on its way
  // Read after Release, which raises the number itself.
  const int request = request_;
  if (icon.PrefabReference) {
    _instance = Assets::Instantiate(icon.PrefabReference, &transform());
    co_await _instance;
  } else if (icon.SpriteReference) {
    _spriteHandle = Assets::Load(icon.SpriteReference);
    Ref<Sprite> picture = co_await _spriteHandle;
    // A later request may have taken over during the wait; its picture must not get this one
    // beside it.
    if (request != request_) co_return;
    Show(picture);
  }
  // A cancelled call clears only its own picture, not that of a later request.
  if (ct.IsCancelled() && request == request_) Release();
}

void CurrencyIcon::Show(const Ref<Sprite>& picture) {
  _imageChild = SceneObject::MakeRect("Icon", &transform());
  auto image = _imageChild->Add<Image>();
  image->rect().SetAnchors({0, 0}, {1, 1});
  image->rect().SetSizeDelta({0, 0});
  image->sprite = picture;
  image->preserveAspect = true;
  image->raycastTarget = false;
}

void CurrencyIcon::Release() {
  ++request_;
  std::exchange(_instance, {}).Release();
  std::exchange(_spriteHandle, {}).Release();
  if (auto child = std::exchange(_imageChild, nullptr)) Destroy(child);
}

}  // namespace Ortavia::Velodash
