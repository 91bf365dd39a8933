// A car as the server keeps it.
#pragma once

#include <string>

#include "Sources/game/Data/Account/ICarInfo.h"

namespace Ortavia::Velodash {

struct CarInfo final : ICarInfo {
  int id = 1, tier = 0, handling = 0, maxSpeed = 0, acceleration = 0, tire = 1, skin = 1, neon = 1;

  int Id() const override { return id; }
  int Tier() const override { return tier; }
  int Handling() const override { return handling; }
  int MaxSpeed() const override { return maxSpeed; }
  int Acceleration() const override { return acceleration; }
  int Tire() const override { return tire; }
  int Skin() const override { return skin; }
  int Neon() const override { return neon; }

  /// "5;1;2;3;4;6;7;8", with the tier from 1.
  std::string Serialize() const;
  /// The first car, without anything, for "empty" and, with an error, for what is no car.
  static CarInfo Deserialize(const std::string& text);
};

}  // namespace Ortavia::Velodash
