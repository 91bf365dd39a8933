/*
 * Keeps one copy of an asset behind a handle. A release during the load only sets a mark, on which
 * the waiting Instantiate acts after its await.
 */
#include "Sources/Common/Resources/AddressableAssetInstantiator.h"

#include "engine/assets/Assets.h"

using namespace engine;

namespace Ortavia::Velodash {

Task<> AddressableAssetInstantiator::Instantiate(Ref<Transform> parent) {
  // Asking again takes back a release that still waits for the load.
  isMarkedForRelease_ = false;
  if (IsInstantiated()) co_return;
  if (!IsInstantiationRunning())
    _instance = Assets::Instantiate(_assetReference, parent ? &*parent : nullptr);
  co_await Handle<SceneObject>(_instance);
  if (isMarkedForRelease_) Release();
}

void AddressableAssetInstantiator::Release() {
  isMarkedForRelease_ = IsInstantiationRunning();
  if (!isMarkedForRelease_) _instance.Release();
}

Ref<SceneObject> AddressableAssetInstantiator::CreatedInstance() const {
  return _instance.IsValid() ? _instance.Result() : nullptr;
}

}  // namespace Ortavia::Velodash
