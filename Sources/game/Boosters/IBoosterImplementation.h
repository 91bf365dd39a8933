// A booster at work on a car.
#pragma once

namespace Ortavia::Velodash {

class IBoosterImplementation {
 public:
  virtual void ActivateBooster(int numberOfCharges) = 0;
  virtual void ExtendByCharges(int numberOfCharges) = 0;
  virtual void ExtendByTime(float seconds) = 0;
  virtual void Remove() = 0;
  virtual bool IsBoosterActivated() const = 0;

 protected:
  ~IBoosterImplementation() = default;
};

}  // namespace Ortavia::Velodash
