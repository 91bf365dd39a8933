// What is seen until there are races: a car that drives along the coast and through the city, and follows the
// finger.
#pragma once

#include <string>

class FirstScene {
 public:
  /// Draws every frame of the window from now on.
  static void Show();
  /// The scene as it is now. Throws an Error when the file can't be written.
  static void SavePicture(const std::string& file);
};
