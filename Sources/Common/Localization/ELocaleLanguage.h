// The languages of the game.
#pragma once

#include <string_view>

namespace Ortavia::Localization {

enum class ELocaleLanguage : int {
  English = 0,
  Russian = 1,
  German = 2,
  French = 3,
  Spanish = 4,
  Italian = 5,
  Portuguese = 6,
  Japanese = 7,
  Chinese = 8,
  Korean = 9,
  Ukrainian = 10,
};

struct LocaleLanguageExtensions {
  /// Of the device's language, as its profile names it; English for all that the game doesn't speak.
  static ELocaleLanguage ToLocaleLanguage(std::string_view systemLanguage);
};

}  // namespace Ortavia::Localization
