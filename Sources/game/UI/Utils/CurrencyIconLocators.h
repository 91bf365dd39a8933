// Where the picture of a currency is found.
#pragma once

#include "Sources/game/Values/Currency.h"
#include "engine/assets/Asset.h"

namespace engine {
class SceneObject;
class Sprite;
}  // namespace engine

namespace Ortavia::Velodash {

/// One of them is set, or none.
struct CurrencyIconReference {
  engine::AssetRef<engine::Sprite> SpriteReference;
  engine::AssetRef<engine::SceneObject> PrefabReference;
};

class SerializableCurrencyIconLocatorBase : public engine::Asset {
 public:
  virtual ECurrencyType GetCurrencyType() const { return ECurrencyType::Money; }
  virtual CurrencyIconReference GetIconReference() const { return {}; }
  REFLECTED(SerializableCurrencyIconLocatorBase);
};

/// For a currency that always looks the same.
class ConstCurrencyIconLocator : public SerializableCurrencyIconLocatorBase {
 public:
  engine::AssetRef<engine::Sprite> spriteReference;
  ECurrencyType currencyType = ECurrencyType::Money;

  ECurrencyType GetCurrencyType() const override { return currencyType; }
  CurrencyIconReference GetIconReference() const override {
    return {.SpriteReference = spriteReference, .PrefabReference = {}};
  }
  REFLECTED(ConstCurrencyIconLocator);
};

}  // namespace Ortavia::Velodash
