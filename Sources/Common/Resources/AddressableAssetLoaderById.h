// Assets for whoever must let go of them again, such as a screen.
//
//   prizes_ = New<AddressableAssetLoaderById<SceneObject>>();
//   Ref<SceneObject> chest = co_await prizes_->LoadAssetAsync("Models/Chest");
//   prizes_->TryReleaseAssetAsync().Forget();
#pragma once

#include <string>
#include <vector>

#include "engine/assets/Handle.h"
#include "engine/core/Map.h"
#include "engine/reflection/Type.h"
#include "engine/tasks/Semaphore.h"

namespace Ortavia::Velodash {

/// What the two loaders share: calls take their turns, and a failed load is forgotten.
class HeldAssets : public engine::Object {
 protected:
  explicit HeldAssets(const engine::TypeInfo& type) : type_(type) {}
  /// In the order of the keys, which are addresses. What it holds of other keys is released first.
  engine::Task<std::vector<engine::Ref<engine::Object>>> Load(std::vector<std::string> keys);
  /// Lets a load under way finish.
  engine::Task<> Release();

  std::vector<std::string> keys_;
  int loads_ = 0;  // calls so far

 private:
  void LetGo();

  const engine::TypeInfo& type_;
  engine::Semaphore turns_;
  std::vector<engine::Handle<engine::Object>> handles_;
};

/// Holds one asset; loading another one releases it.
template <class T>
class AddressableAssetLoaderById final : public HeldAssets {
 public:
  AddressableAssetLoaderById() : HeldAssets(engine::TypeOf<T>()) {}

  /// The same key again gives the same asset.
  engine::Task<engine::Ref<T>> LoadAssetAsync(std::string key) {
    auto assets = co_await Load({std::move(key)});
    co_return engine::As<T>(assets.front());
  }
  engine::Task<> TryReleaseAssetAsync() { return Release(); }

  /// Changes inside each call of LoadAssetAsync: who remembers it knows later whether a newer one came.
  int LoadOpetationID() const { return loads_; }
  std::string AssetKey() const { return keys_.empty() ? std::string() : keys_.front(); }
};

/// Holds several assets at a time; other keys, or the same ones in another order, load anew.
template <class T>
class AddressableAssetsLoaderById final : public HeldAssets {
 public:
  AddressableAssetsLoaderById() : HeldAssets(engine::TypeOf<T>()) {}

  engine::Task<engine::Map<std::string, engine::Ref<T>>> LoadAssetsAsync(std::vector<std::string> keys) {
    auto assets = co_await Load(keys);
    engine::Map<std::string, engine::Ref<T>> byKey;
    for (size_t i = 0; i < keys.size(); ++i) byKey.try_emplace(keys[i], engine::As<T>(assets[i]));
    co_return byKey;
  }
  engine::Task<> TryReleaseAssetsAsync() { return Release(); }
};

}  // namespace Ortavia::Velodash
