/*
 * Shows a car's icon in up to two layers: a tinted one for the paint and a shine above it that
 * keeps its own colours.
 */
#include "Sources/game/UI/Utils/PaintedCarPicture.h"

#include "Sources/game/Data/Car/Car.h"
#include "Sources/game/Data/Customization/CarSkinsBank.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(PaintedCarPicture) {
  BASE(Component);
  FIELD(paint);
  FIELD(shine);
}

void PaintedCarPicture::Show(const Ref<CarTier>& tier, const Ref<CarSkin>& skin) {
  const std::string icon = tier ? tier->icon.Address() : "";
  // For an icon "car" these are "carPaint" and "carShine". If the paint sprite isn't found, the
  // shine is dropped and the plain icon is shown untinted, even with a skin.
  Ref<Sprite> painted = skin ? Assets::Get<Sprite>(icon + "Paint") : nullptr;
  shine->sprite = painted ? Assets::Get<Sprite>(icon + "Shine") : nullptr;
  paint->sprite = painted ? painted : Assets::Get<Sprite>(icon);
  paint->color = painted ? skin->iconColor : Color{1, 1, 1, 1};
  for (const auto& layer : {paint, shine}) layer->SetEnabled(bool(layer->sprite));
}

}  // namespace Ortavia::Velodash
