/*
 * Turns a car into eight numbers joined by semicolons and back. The order in Serialize and in the
 * array of Deserialize must stay the same.
 */
#include "Sources/game/Data/Account/CarInfo.h"

#include <algorithm>
#include <array>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace Ortavia::Velodash {

std::string CarInfo::Serialize() const {
  return engine::Format("{0};{1};{2};{3};{4};{5};{6};{7}", id, tier + 1, handling, maxSpeed, acceleration,
                        tire, skin, neon);
}

CarInfo CarInfo::Deserialize(const std::string& text) {
  CarInfo car;
  if (engine::SameIgnoringCase(text, "empty")) return car;
  const std::array fields = {&car.id,           &car.tier, &car.handling, &car.maxSpeed,
                             &car.acceleration, &car.tire, &car.skin,     &car.neon};
  const std::vector<std::string> parts = engine::Split(text, ";");
  bool isCar = parts.size() == fields.size();
  // Stops at the first part that is no number; the half-filled car is then dropped for a fresh
  // one.
  for (size_t i = 0; isCar && i < fields.size(); ++i) {
    const std::optional<int> number = engine::TryParse<int>(parts[i]);
    isCar = number.has_value();
    *fields[i] = number.value_or(0);
  }
  if (!isCar) {
    engine::LogError("Invalid car data format: '" + text + "'.");
    return CarInfo();
  }
  // The text counts tiers from 1: "3" becomes 2, and "0" is held at 0 instead of -1.
  car.tier = std::max(0, car.tier - 1);
  return car;
}

}  // namespace Ortavia::Velodash
