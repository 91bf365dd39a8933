// One copy of a template, for whoever must let go of it again.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/Handle.h"

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine

namespace Ortavia::Velodash {

class AddressableAssetInstantiator final : public engine::Object {
 public:
  explicit AddressableAssetInstantiator(engine::AssetAddress assetReference)
      : _assetReference(std::move(assetReference)) {}

  /// Once it is there, or on its way, no second one is made.
  engine::Task<> Instantiate(engine::Ref<engine::Transform> parent);
  /// Destroys the copy; one that is still on its way as soon as it is there.
  void Release();

  /// Unset while there is none.
  engine::Ref<engine::SceneObject> CreatedInstance() const;
  bool IsInstantiated() const { return bool(CreatedInstance()); }
  bool IsMarkedForRelease() const { return isMarkedForRelease_; }

 private:
  bool IsInstantiationRunning() const { return _instance.IsValid() && !_instance.Done(); }

  engine::AssetAddress _assetReference;
  engine::Handle<engine::SceneObject> _instance;
  bool isMarkedForRelease_ = false;
};

}  // namespace Ortavia::Velodash
