// Knows why a download of an asset pack stands still or fails.
#pragma once

#include "engine/sdk/AssetPacks.h"
#include "packages/bundles/Runtime/IDownloadStallResolver.h"

namespace RiruzuraVozav::Bundles::PAD {

class PadStallResolver final : public engine::Object, public IDownloadStallResolver {
 public:
  engine::Task<StallResolution> ResolveAsync(std::string label, float lastProgress,
                                             engine::TimeSpan stallDuration,
                                             engine::CancelToken token = {}) override;
  engine::Task<bool> CanSkipDownloadAsync(std::string label, engine::CancelToken token = {}) override;
  engine::Task<std::optional<BundleLoadError>> TryClassifyProviderFailureAsync(
      std::exception_ptr failure, std::string label, engine::CancelToken token = {}) override;

 private:
  using State = engine::sdk::AssetPacks::State;
  /// What the log says when the store doesn't tell the state of a pack.
  struct Silence {
    const char *timeout, *failure, *nothing;
  };
  /// None when the store doesn't tell. Throws Cancelled only.
  engine::Task<std::optional<State>> GetStateAsync(std::string pack, const Silence* silence,
                                                   engine::CancelToken token);
  static StallResolution ResolveUnknownStatus(const State& state, bool cancelBeforeRetry);
  static void CancelPackSafely(const State& state);
};

}  // namespace RiruzuraVozav::Bundles::PAD
