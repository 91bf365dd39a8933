// What the desktop itself shows, whatever its make.
#pragma once

#include <string>

namespace engine::sdk {

class Desktop {
 public:
  /// Nothing where no notification service answers.
  static void Notify(const std::string& title, const std::string& text);
};

}  // namespace engine::sdk
