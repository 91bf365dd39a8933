// What has to be known at the next start.
#pragma once

#include <string>

#include "engine/core/Object.h"

namespace RiruzuraVozav::Bundles {

class IKeyValueStore {
 public:
  virtual std::string GetString(const std::string& key, const std::string& defaultValue) const = 0;
  virtual void SetString(const std::string& key, const std::string& value) = 0;
  virtual void DeleteKey(const std::string& key) = 0;

 protected:
  ~IKeyValueStore() = default;
};

/// The preferences. Each change is on the disk at once.
class PlayerPrefsKeyValueStore final : public engine::Object, public IKeyValueStore {
 public:
  std::string GetString(const std::string& key, const std::string& defaultValue) const override;
  void SetString(const std::string& key, const std::string& value) override;
  void DeleteKey(const std::string& key) override;
};

}  // namespace RiruzuraVozav::Bundles
