// Content that comes after the game: what must be there before it, what follows in the background, and single
// assets.
#pragma once

#include <map>

#include "engine/assets/Handle.h"
#include "engine/reflection/Type.h"
#include "packages/bundles/Runtime/IBundlesProcess.h"
#include "packages/bundles/Runtime/SizeInfo.h"

namespace RiruzuraVozav::Bundles {

/// Keeps an asset loaded until it is disposed, or nobody has it any more.
template <class T>
class AssetHandle final : public engine::Object {
 public:
  AssetHandle(std::string label, engine::Handle<engine::Object> handle)
      : _label(std::move(label)), _handle(std::move(handle)) {}

  /// Unset once it is disposed.
  engine::Ref<T> Asset() const { return IsDisposed() ? nullptr : engine::As<T>(_handle.Result()); }
  const std::string& Label() const { return _label; }
  bool IsDisposed() const { return !_handle.IsValid(); }
  void Dispose() { _handle.Release(); }
  std::string ToText() const {
    return "AssetHandle(" + _label + ", " + (IsDisposed() ? "Disposed" : "Active") + ")";
  }

 private:
  const std::string _label;
  engine::Handle<engine::Object> _handle;
};

/// Only for the main thread. A process is unset when there is nothing to do.
class IBundlesService {
 public:
  /// Those that have not ended, the oldest first.
  virtual std::vector<engine::Ref<IBundlesProcess>> ActiveProcesses() const = 0;
  virtual engine::Task<> InitializeAsync(engine::CancelToken token = {}) = 0;
  /// How many catalogs were updated. A failure leaves those that are here, and gives 0.
  virtual engine::Task<int> UpdateCatalogsAsync(bool forced, engine::CancelToken token = {}) = 0;
  /// A new one, which LoadAsync starts, or one that is under way and has some of the labels: LoadAsync waits
  /// for it, and the other labels are loaded after it.
  virtual engine::Ref<IBundlesProcess> CreateProcess(const std::vector<std::string>& labels) = 0;
  virtual engine::Task<SizeInfo> CalculateSizeAsync(std::vector<std::string> labels,
                                                    engine::CancelToken token = {}) = 0;
  /// By label. One that no catalog has is left out.
  virtual engine::Task<std::map<std::string, SizeInfo>> CalculateSizeBatchAsync(
      std::vector<std::string> labels, engine::CancelToken token = {}) = 0;
  /// Ends with the download, also when it failed.
  virtual engine::Task<engine::Ref<IBundlesProcess>> LoadRequiredAsync(engine::CancelToken token = {}) = 0;
  virtual engine::Ref<IBundlesProcess> LoadInBackground(engine::CancelToken token = {}) = 0;
  /// LoadInBackground a little later. Several requests are one.
  virtual void RequestSoftLoadResume() = 0;
  /// The labels that are gone.
  virtual engine::Task<std::vector<std::string>> RemoveFromCacheAsync(engine::CancelToken token = {}) = 0;

  /// Downloads what isn't here, and loads it. For SceneObject: a template.
  template <class T>
  engine::Task<engine::Ref<AssetHandle<T>>> LoadAssetAsync(std::string label,
                                                           engine::CancelToken token = {}) {
    return HandleOf<T>(label, LoadAssetAsync(label, &engine::TypeOf<T>(), token));
  }
  virtual engine::Task<engine::Handle<engine::Object>> LoadAssetAsync(std::string label,
                                                                      const engine::TypeInfo* type,
                                                                      engine::CancelToken token) = 0;

  /// Cancels all. Whatever is asked later is refused.
  virtual void Dispose() = 0;

 protected:
  ~IBundlesService() = default;

 private:
  template <class T>
  static engine::Task<engine::Ref<AssetHandle<T>>> HandleOf(
      std::string label, engine::Task<engine::Handle<engine::Object>> load) {
    co_return engine::New<AssetHandle<T>>(label, co_await load);
  }
};

}  // namespace RiruzuraVozav::Bundles
