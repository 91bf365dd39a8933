#pragma once

namespace Ortavia::Velodash {

/// Something with a place on the track.
class IDistanceFromStartProvider {
 public:
  virtual float DistanceFromStart() const = 0;  // metres

 protected:
  ~IDistanceFromStartProvider() = default;
};

}  // namespace Ortavia::Velodash
