/*
 * Decides what should happen to a bundle now by asking its three lists of restrictions in a fixed
 * order: hard load, soft load, cache removal. GetRequiredAction holds that order, and the
 * soft-load and removal questions go through it. No answer is kept, so two calls can differ when a
 * restriction changes between them.
 */
#include "packages/bundles/Runtime/BundleDefinition.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/reflection/Type.h"

using namespace engine;

namespace RiruzuraVozav::Bundles {

static bool AnyPasses(const BundleLoadingRestrictions& restrictions) {
  // An empty list gives false, so a bundle without restrictions gets no action. Entries must be
  // set, as they are dereferenced unchecked.
  return std::ranges::any_of(restrictions, [](const auto& restriction) { return restriction->IsPasses(); });
}

BundleDefinition::BundleDefinition(std::string label, BundleLoadingRestrictions hardLoadRestrictions,
                                   BundleLoadingRestrictions softLoadRestrictions,
                                   BundleLoadingRestrictions cacheRemovalRestrictions, bool uncompressed,
                                   std::string preset, int priority,
                                   std::vector<std::string> interruptionPoints)
    : Label(std::move(label)),
      Uncompressed(uncompressed),
      Preset(std::move(preset)),
      Priority(priority),
      InterruptionPoints(std::move(interruptionPoints)),
      HardLoadRestrictions(std::move(hardLoadRestrictions)),
      SoftLoadRestrictions(std::move(softLoadRestrictions)),
      CacheRemovalRestrictions(std::move(cacheRemovalRestrictions)) {
  // Tests the member because the parameter has been moved from by now. A label of " \t" is refused
  // like an empty one.
  if (Label.find_first_not_of(" \t\r\n") == Label.npos) throw ArgumentError("Label cannot be null or empty.");
}

bool BundleDefinition::ShouldHardLoad() const { return AnyPasses(HardLoadRestrictions); }
bool BundleDefinition::ShouldSoftLoad() const { return GetRequiredAction() == BundleAction::SoftLoad; }
bool BundleDefinition::ShouldRemoveFromCache() const {
  return GetRequiredAction() == BundleAction::RemoveFromCache;
}

BundleAction BundleDefinition::GetRequiredAction() const {
  // If hard and soft restrictions both pass, the result is HardLoad and ShouldSoftLoad is false.
  if (ShouldHardLoad()) return BundleAction::HardLoad;
  if (AnyPasses(SoftLoadRestrictions)) return BundleAction::SoftLoad;
  if (AnyPasses(CacheRemovalRestrictions)) return BundleAction::RemoveFromCache;
  return BundleAction::None;
}

std::string BundleDefinition::ToText() const {
  return Format("Bundle({0}, Action={1}, Uncompressed={2})", Label, NameOf(GetRequiredAction()),
                Uncompressed);
}

}  // namespace RiruzuraVozav::Bundles
