// What can be picked up, and how much of it a level asks for.
#pragma once

#include <vector>

#include "Sources/game/Collectables/Core/ICollectable.h"
#include "engine/assets/Asset.h"
#include "engine/core/Map.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

struct CollectableParameters {
  ECollectableKind _kind = ECollectableKind::Unknown;
  engine::AssetRef<engine::SceneObject> _prefabAssetReference;
  ECollectableCategory _category = ECollectableCategory::Unknown;
  int _amount = 0;  // stored, not used: the template has its own
  REFLECTED(CollectableParameters);
};

class CollectableBank final : public engine::Asset {
 public:
  std::vector<CollectableParameters> _collectables;

  /// The game's, unless another one was set.
  static engine::Ref<CollectableBank> Current();
  /// Unset: the game's again.
  static void SetCurrent(engine::Ref<CollectableBank> bank) { *_current = std::move(bank); }

  /// Null for an unknown kind.
  const CollectableParameters* GetCollectableParameters(ECollectableKind kind) const;

 private:
  inline static engine::Static<engine::Ref<CollectableBank>> _current;
  REFLECTED(CollectableBank);
};

}  // namespace Ortavia::Velodash
