// The first level until there are races: a car that waits on the coast, then drives along it and through the
// city, and follows the finger.
#pragma once

class FirstScene {
 public:
  static void Show();
  /// From now on.
  static void Ride();
};
