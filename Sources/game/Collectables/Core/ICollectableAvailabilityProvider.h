// Which kinds of things may lie on a track.
#pragma once

#include <vector>

#include "Sources/game/Collectables/Core/ICollectable.h"
#include "Sources/game/Services/Service.h"

namespace Ortavia::Velodash {

class ICollectableAvailabilityProvider {
 public:
  /// Whether there may be one more of a kind, beside so many.
  virtual bool IsCollectableAvailable(ECollectableKind kind, int countOnLevel) const = 0;

 protected:
  ~ICollectableAvailabilityProvider() = default;
};

/// Unset while nothing may lie there.
SERVICE(ICollectableAvailabilityProvider, CollectableAvailabilityProvider);

/// Admits whatever any of several admits.
class CollectableAvailabilityProviderComposite final : public engine::Object,
                                                       public ICollectableAvailabilityProvider {
 public:
  using Providers = std::vector<engine::Ref<ICollectableAvailabilityProvider>>;
  explicit CollectableAvailabilityProviderComposite(Providers providers) : _providers(std::move(providers)) {}
  bool IsCollectableAvailable(ECollectableKind kind, int countOnLevel) const override;

 private:
  const Providers _providers;
};

}  // namespace Ortavia::Velodash
