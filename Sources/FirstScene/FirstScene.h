// What is seen until there are races: a car that drives along the coast and through the city, and follows the
// finger.
#pragma once

class FirstScene {
 public:
  /// Draws every frame of the window from now on.
  static void Show();
};
