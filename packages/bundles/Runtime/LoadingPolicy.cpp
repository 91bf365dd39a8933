/*
 * Groups the bundles that nobody else is loading into at most two batches, uncompressed before
 * compressed, and leaves out a group that is empty.
 */
#include "packages/bundles/Runtime/LoadingPolicy.h"

#include <functional>
#include <map>

namespace RiruzuraVozav::Bundles {

std::vector<LoadingBatch> DefaultLoadingPolicy::CreateBatches(const LoadingContext& context) const {
  std::vector<LoadingBatch> batches;
  for (bool uncompressed : {true, false}) {
    // Highest priority first; equal ones keep the order of the context, so 1, 5, 5 becomes 5, 5,
    // 1.
    std::multimap<int, BundleDefinition, std::greater<>> byPriority;
    for (const BundleDefinition& bundle : context.Bundles) {
      if (bundle.Uncompressed == uncompressed && !context.ActiveLabels.contains(bundle.Label))
        byPriority.emplace(bundle.Priority, bundle);
    }
    if (byPriority.empty()) continue;
    LoadingBatch& batch =
        batches.emplace_back(LoadingBatch{{}, context.MaxConcurrentDownloads, uncompressed});
    for (const auto& [priority, bundle] : byPriority) batch.Bundles.push_back(bundle);
  }
  return batches;
}

}  // namespace RiruzuraVozav::Bundles
