// A car in windows: which one, and what it wears.
#pragma once

#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class Car;
class CarNeon;
class CarSkin;
class CarTier;
class CarTire;
class CarVisualConfigurator;

struct CarLook {
  engine::Ref<CarTier> tier;
  engine::Ref<CarTire> tire;  // unset: the plainest
  engine::Ref<CarSkin> skin;  // unset: the paint of its body
  engine::Ref<CarNeon> neon;  // unset: none

  /// As the player drives now.
  static CarLook OfPlayer();
  /// With what comes with it.
  static CarLook Of(const Car& car, int tier = 0);
  /// The same, and where nothing comes with it what the player drives now.
  static CarLook OfNew(const Car& car);

  /// Ends when the car stands there like this, on the layer that its camera sees. Of several looks the latest
  /// counts.
  static engine::Task<> PutOn(engine::Ref<CarVisualConfigurator> car, CarLook look, int layer);
  /// The same for a car that is there already.
  void Dress(CarVisualConfigurator& car, int layer) const;
};

}  // namespace Ortavia::Velodash
