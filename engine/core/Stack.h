// Where in the code something happened.
#pragma once

#include <array>
#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

/// The calls that lead here. Taking it costs a few microseconds; only its text needs the names.
class Stack {
 public:
  Stack();
  /// A call a line, the innermost first: "Velodash::Garage::Buy(int) (Sources/game/Garage.cpp:120)". Those of
  /// libraries are left out.
  std::string Text() const;
  /// The same for the same calls. Takes no time.
  size_t Hash() const;

 private:
  std::array<void*, 48> calls_;
  size_t count_;
};

/// The name of a type or function as the code has it.
std::string Demangled(const char* name);
/// Shortens a source file's path to the one inside the project.
std::string_view PathInProject(std::string_view file);

}  // namespace engine
