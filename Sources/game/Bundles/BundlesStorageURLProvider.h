// Where bundles lie.
#pragma once

#include <string>

#include "engine/core/Callback.h"

namespace engine {
struct AssetLocation;
}

namespace Ortavia::Velodash {

struct BundlesStorageURLProvider {
  /// What the addresses of all bundles begin with in the catalogs that the build makes.
  static constexpr const char* DefaultBundlesStorageURL = "https://levels.velodash.example/";

  static std::string BundlesStorageURL();
  static engine::Event<std::string>& BundlesStorageURLChanged();
  /// Another address, or "" for the default one.
  static void SetBundlesStorageURLOverride(std::string address);
  /// From where a bundle is really fetched.
  static std::string CustomResourceLocationTransform(const engine::AssetLocation& location);
};

}  // namespace Ortavia::Velodash
