// What is downloaded after the game, and when.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Object.h"

namespace RiruzuraVozav::Bundles {

enum class BundleAction : int { None = 0, HardLoad = 1, SoftLoad = 2, RemoveFromCache = 3 };

/// Asked anew each time.
class IBundleLoadingRestriction {
 public:
  virtual bool IsPasses() const = 0;

 protected:
  ~IBundleLoadingRestriction() = default;
};
using BundleLoadingRestrictions = std::vector<engine::Ref<IBundleLoadingRestriction>>;

/// A label is whatever the content catalogs have as a key.
struct BundleDefinition {
  /// ArgumentError for an empty label.
  explicit BundleDefinition(std::string label, BundleLoadingRestrictions hardLoadRestrictions = {},
                            BundleLoadingRestrictions softLoadRestrictions = {},
                            BundleLoadingRestrictions cacheRemovalRestrictions = {},
                            bool uncompressed = false, std::string preset = "", int priority = 0,
                            std::vector<std::string> interruptionPoints = {});

  std::string Label;
  bool Uncompressed = false;
  std::string Preset;
  int Priority = 0;  // the higher, the earlier
  std::vector<std::string> InterruptionPoints;
  // Before the game, in the background, and out of the cache again: when any of them passes.
  BundleLoadingRestrictions HardLoadRestrictions, SoftLoadRestrictions, CacheRemovalRestrictions;

  // By now, and never two at once: what is needed earlier wins, and nothing that is needed is removed.
  bool ShouldHardLoad() const;
  bool ShouldSoftLoad() const;
  bool ShouldRemoveFromCache() const;
  BundleAction GetRequiredAction() const;

  bool operator==(const BundleDefinition& other) const { return Label == other.Label; }
  std::string ToText() const;
};

}  // namespace RiruzuraVozav::Bundles
