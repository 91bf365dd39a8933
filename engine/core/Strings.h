// What everybody does with texts. They are UTF-8.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Error.h"

namespace engine {

/// A text that isn't what it should be.
struct FormatError : Error {
  using Error::Error;
};

/// The whole text as a bool, whole number, float or double; blanks around it don't matter. Empty when it is
/// anything else or out of range.
template <class T>
std::optional<T> TryParse(std::string_view text);

/// Takes the first character off a text that isn't empty. A byte that begins none gives 0x110000 and itself.
char32_t TakeCharacter(std::string_view& text);

std::string_view Trim(std::string_view text);  // blanks and line ends
bool IsBlank(std::string_view text);
std::string Lower(std::string_view text);  // letters of every alphabet
std::string Upper(std::string_view text);
bool SameIgnoringCase(std::string_view a, std::string_view b);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);  // every one
std::vector<std::string> Split(std::string_view text, std::string_view separator);         // empty parts too
std::string Join(const std::vector<std::string>& parts, std::string_view separator);

/// "my car.bin" for "my%20car.bin", as addresses have it. A sign that escapes nothing stays.
std::string Unescaped(std::string_view address);

}  // namespace engine
