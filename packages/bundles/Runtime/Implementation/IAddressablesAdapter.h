// What the bundles service asks of the engine's content.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/assets/Handle.h"
#include "engine/reflection/Type.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Bundles {

struct DownloadInfo;
struct SizeInfo;

/// A label is any key of engine::RemoteContent. Each failure is thrown, and logged by nobody here.
class IAddressablesAdapter {
 public:
  using ProgressCallback = std::function<void(float)>;  // 0 to 1; may be unset

  virtual engine::Task<> InitializeAsync(engine::CancelToken token = {}) = 0;
  /// How many catalogs were updated.
  virtual engine::Task<int> UpdateCatalogsAsync(engine::CancelToken token = {}) = 0;
  virtual engine::Task<> DownloadDependenciesAsync(std::string label, ProgressCallback onProgress = {},
                                                   engine::CancelToken token = {}) = 0;
  virtual engine::Task<SizeInfo> GetSizeInfoAsync(std::vector<std::string> labels,
                                                  engine::CancelToken token = {}) = 0;
  /// By label. One that no catalog has is left out.
  virtual engine::Task<std::map<std::string, SizeInfo>> GetBatchSizeInfoAsync(
      std::vector<std::string> labels, engine::CancelToken token = {}) = 0;
  virtual engine::Task<bool> ClearCacheAsync(std::string label, engine::CancelToken token = {}) = 0;
  virtual engine::Task<DownloadInfo> GetDownloadInfoAsync(std::string label,
                                                          engine::CancelToken token = {}) = 0;

  /// The handle has ended well, and whoever gets it releases it:
  ///   engine::Handle<Sprite> handle(co_await adapter->LoadAssetAsync(label, engine::TypeOf<Sprite>()));
  virtual engine::Task<engine::Handle<engine::Object>> LoadAssetAsync(std::string label,
                                                                      const engine::TypeInfo& type,
                                                                      ProgressCallback onProgress = {},
                                                                      engine::CancelToken token = {}) = 0;

 protected:
  ~IAddressablesAdapter() = default;
};

}  // namespace RiruzuraVozav::Bundles
