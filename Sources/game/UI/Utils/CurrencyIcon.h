// The picture of a currency, as the season has it.
#pragma once

#include "Sources/game/UI/Utils/CurrencyIconLocators.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

/// Fills its rectangle. The picture is loaded when it is asked for.
class CurrencyIcon : public engine::UiComponent {
 public:
  std::vector<engine::Ref<SerializableCurrencyIconLocatorBase>> locators;

  /// Nothing changes when no locator knows the currency.
  engine::Task<> SetCurrencyAsync(ECurrencyType type, engine::CancelToken ct);

 protected:
  void OnDestroy() override { Release(); }

 private:
  void Show(const engine::Ref<engine::Sprite>& picture);
  void Release();
  int request_ = 0;  // the latest one counts
  engine::Handle<engine::SceneObject> _instance;
  engine::Handle<engine::Sprite> _spriteHandle;
  engine::Ref<engine::SceneObject> _imageChild;
  REFLECTED(CurrencyIcon);
};

}  // namespace Ortavia::Velodash
