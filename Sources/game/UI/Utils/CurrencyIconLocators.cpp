/*
 * Registers the locators for reflection; the constant one adds its sprite reference and its
 * currency type as fields.
 */
#include "Sources/game/UI/Utils/CurrencyIconLocators.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Sprite.h"

namespace Ortavia::Velodash {

REFLECT(SerializableCurrencyIconLocatorBase) { BASE(Asset); }
REFLECT(ConstCurrencyIconLocator) {
  BASE(SerializableCurrencyIconLocatorBase);
  FIELD(spriteReference);
  FIELD(currencyType);
}

}  // namespace Ortavia::Velodash
