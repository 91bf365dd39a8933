/*
 * Loads a list of assets and keeps their handles until other keys, a failure or a release lets
 * them go.
 */
#include "Sources/Common/Resources/AddressableAssetLoaderById.h"

#include <algorithm>

#include "engine/assets/Assets.h"

using namespace engine;

namespace Ortavia::Velodash {

Task<std::vector<Ref<Object>>> HeldAssets::Load(std::vector<std::string> keys) {
  // Counted before waiting for the turn, so a newer call shows while an older one still loads.
  ++loads_;
  auto turn = co_await turns_.Enter();
  if (handles_.empty() || keys != keys_) {
    LetGo();
    keys_ = keys;
    for (const std::string& key : keys) handles_.push_back(Assets::Load(key, type_));
    for (Handle<Object>& handle : handles_) co_await handle.Ended();
  }
  std::vector<Ref<Object>> assets;
  std::exception_ptr error;
  for (const Handle<Object>& handle : handles_) {
    if (std::exception_ptr failure = handle.Error(); failure && !error) error = failure;
    assets.push_back(handle.Result());
  }
  if (error) {
    // With no handles left, the same keys load afresh next time.
    LetGo();
    std::rethrow_exception(error);
  }
  co_return assets;
}

Task<> HeldAssets::Release() {
  auto turn = co_await turns_.Enter();
  LetGo();
}

void HeldAssets::LetGo() {
  for (Handle<Object>& handle : handles_) handle.Release();
  handles_.clear();
}

}  // namespace Ortavia::Velodash
