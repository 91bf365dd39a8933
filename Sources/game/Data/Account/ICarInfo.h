// The car of another player, as the server tells of it.
#pragma once

namespace Ortavia::Velodash {

class ICarInfo {
 public:
  virtual int Id() const = 0;
  virtual int Tier() const = 0;  // from 0
  // Levels of its specs.
  virtual int Handling() const = 0;
  virtual int MaxSpeed() const = 0;
  virtual int Acceleration() const = 0;
  // What it wears.
  virtual int Tire() const = 0;
  virtual int Skin() const = 0;
  virtual int Neon() const = 0;

 protected:
  ~ICarInfo() = default;
};

}  // namespace Ortavia::Velodash
