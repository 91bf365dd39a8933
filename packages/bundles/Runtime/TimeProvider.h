// The clock that says how old a catalog is.
#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Bundles {

class ITimeProvider {
 public:
  virtual engine::DateTime UtcNow() const = 0;

 protected:
  ~ITimeProvider() = default;
};

/// The device's.
class SystemTimeProvider final : public engine::Object, public ITimeProvider {
 public:
  engine::DateTime UtcNow() const override;
};

}  // namespace RiruzuraVozav::Bundles
