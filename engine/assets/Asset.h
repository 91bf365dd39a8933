// What is loaded from content and shared by everybody who refers to it.
#pragma once

#include <string>
#include <string_view>

#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace engine {

/// The root of configs, templates, pictures, models and sounds. Its address is its path under content/
/// without the ending: "Configs/CarBank". Two references to one address hold the same object.
class Asset : public Object {
 public:
  const std::string& Address() const { return address_; }
  /// The last part of its address: "CarBank".
  std::string_view Name() const { return std::string_view(address_).substr(address_.rfind('/') + 1); }

 protected:
  /// After its fields were read, its references included.
  virtual void OnLoaded() {}

 private:
  friend class Assets;
  std::string address_;
  REFLECTED(Asset);
};

/// The part of AssetRef that is the same for all.
class AssetAddress {
 public:
  AssetAddress() = default;
  explicit AssetAddress(std::string address) : address_(std::move(address)) {}
  const std::string& Address() const { return address_; }
  explicit operator bool() const { return !address_.empty(); }
  bool operator==(const AssetAddress&) const = default;

 protected:
  std::string address_;
};

/// Names an asset without loading it: Assets::Load(reference) does. T may be a class of asset, and
/// SceneObject or a component for a template.
template <class T>
class AssetRef : public AssetAddress {
 public:
  using AssetAddress::AssetAddress;
  REFLECTED_TEMPLATE(AssetRef) {
    type.WrittenAs([](const AssetRef& reference) { return reference.address_; },
                   [](std::string_view text) { return AssetRef(std::string(text)); });
  }
};

}  // namespace engine
