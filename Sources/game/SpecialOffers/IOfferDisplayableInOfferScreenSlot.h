// What may have a button in the corners of the screens.
#pragma once

#include "Sources/game/SpecialOffers/ScreenSlotOfferConfigBase.h"
#include "engine/assets/Asset.h"
#include "engine/core/Callback.h"

namespace Ortavia::Velodash {

class SpecialOfferImplementationBase;

/// What a button is told of its offer.
struct OfferScreenSlotButtonParameters : engine::Object {};
struct SpecialOfferScreenSlotButtonParameters final : OfferScreenSlotButtonParameters {
  explicit SpecialOfferScreenSlotButtonParameters(engine::Ref<SpecialOfferImplementationBase> implementation)
      : Implementation(std::move(implementation)) {}
  const engine::Ref<SpecialOfferImplementationBase> Implementation;
};

class IOfferScreenSlotButtonProvider {
 public:
  virtual engine::AssetRef<engine::SceneObject> OfferSlotButtonAssetReference() const = 0;
  /// New ones for each button.
  virtual engine::Ref<OfferScreenSlotButtonParameters> GetOfferScreenSlotButtonParameters() = 0;

 protected:
  ~IOfferScreenSlotButtonProvider() = default;
};

class IOfferDisplayableInOfferScreenSlot : public IOfferScreenSlotButtonProvider {
 public:
  using Changed = engine::Event<const engine::Ref<IOfferDisplayableInOfferScreenSlot>&>;
  virtual Changed& OnEnabled() = 0;
  virtual Changed& OnDisabled() = 0;
  virtual EOfferButtonScreenSlotTypes ScreenSlotTypes() const = 0;
  virtual bool IsActive() const = 0;
  virtual int Priority() const = 0;  // higher ones first

 protected:
  ~IOfferDisplayableInOfferScreenSlot() = default;
};

}  // namespace Ortavia::Velodash
