// What is loaded from content and shared by everybody who refers to it.
#pragma once

#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace engine {

/// The root of configs, templates, pictures, models and sounds. Its address is its path under content/ without
/// the ending: "Configs/CarBank". Two references to one address hold the same object.
class Asset : public Object {
 public:
  const std::string& Address() const { return address_; }

 protected:
  /// After its fields were read, its references included.
  virtual void OnLoaded() {}

 private:
  friend class Assets;
  std::string address_;
  REFLECTED(Asset);
};

/// Names an asset without loading it.
template <class T>
class AssetRef {
 public:
  AssetRef() = default;
  explicit AssetRef(std::string address) : address_(std::move(address)) {}
  const std::string& Address() const { return address_; }
  explicit operator bool() const { return !address_.empty(); }
  bool operator==(const AssetRef&) const = default;

 private:
  std::string address_;
};

}  // namespace engine
