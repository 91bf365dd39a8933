/*
 * Holds one shared override of the address that bundles come from. Setting it tells the
 * subscribers and registers a rewrite that sends locations under the built-in address to the
 * override; other locations stay as they are.
 */
#include "Sources/game/Bundles/BundlesStorageURLProvider.h"

#include "engine/assets/RemoteContent.h"
#include "engine/core/Static.h"
#include "engine/core/Strings.h"

namespace Ortavia::Velodash {

namespace {

struct Storage {
  std::string BundlesStorageURLOverride;
  bool isURLOverriden = false;
  engine::Event<std::string> changed;
};
engine::Static<Storage> storage;

}  // namespace

std::string BundlesStorageURLProvider::BundlesStorageURL() {
  return storage->isURLOverriden ? storage->BundlesStorageURLOverride : DefaultBundlesStorageURL;
}

engine::Event<std::string>& BundlesStorageURLProvider::BundlesStorageURLChanged() { return storage->changed; }

void BundlesStorageURLProvider::SetBundlesStorageURLOverride(std::string address) {
  address = engine::Trim(address);
  // The built-in address ends in a slash and the rewrite swaps prefix for prefix, so "host/x" has
  // to become "host/x/". An empty address stays empty and ends the override.
  if (!address.empty() && !address.ends_with('/')) address += '/';
  // Taken out first, so that replacing one override by another does not register the transform
  // twice.
  if (storage->isURLOverriden) engine::RemoteContent::RemoveRewrite(&CustomResourceLocationTransform);
  const std::string before = BundlesStorageURL();
  storage->BundlesStorageURLOverride = address;
  storage->isURLOverriden = !address.empty() && address != DefaultBundlesStorageURL;
  if (BundlesStorageURL() != before) storage->changed(BundlesStorageURL());
  if (storage->isURLOverriden) engine::RemoteContent::AddRewrite(&CustomResourceLocationTransform);
}

std::string BundlesStorageURLProvider::CustomResourceLocationTransform(
    const engine::AssetLocation& location) {
  if (!location.source.starts_with(DefaultBundlesStorageURL)) return location.source;
  return engine::Replace(location.source, DefaultBundlesStorageURL, BundlesStorageURL());
}

}  // namespace Ortavia::Velodash
