// Reads model number and cores out of a graphics chip's name, whose forms are many.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash::Startup {

/// Walks over a text, which must outlive it, and counts the brackets that it passes.
class GpuNameParser {
 public:
  /// "GE8320": a prefix of letters, digits, and whatever follows them.
  struct ModelNumber {
    std::string _prefix, _suffix, _index;

    int IndexDigitsCount() const { return int(_index.size()); }
    std::optional<int64_t> IndexAsNumber() const;
    bool IsEmpty() const { return _prefix.empty() && _index.empty() && _suffix.empty(); }
    std::string ToText() const { return _prefix + _index + _suffix; }
    REFLECTED(ModelNumber);
  };
  /// "MP14".
  struct CoresData {
    std::string _prefix;
    int _coresCount = 0;

    bool IsEmpty() const { return _coresCount == 0; }
    std::string ToText() const { return _prefix + std::to_string(_coresCount); }
    REFLECTED(CoresData);
  };

  explicit GpuNameParser(std::string_view data) : _data(data) {}

  bool HasCurrent() const { return _iterator < _data.size(); }
  char Current() const { return _data.at(_iterator); }
  bool IsCurrentBracket() const;
  int BracketsStack() const { return _bracketsStack; }

  /// To the end at most. Throws ArgumentError for a negative count.
  void AdvanceSymbols(int count);
  /// To the next word. The first one counts as long as nothing was passed.
  bool FindSplitWhiteSpaceAndNotWhiteSpace();
  /// Only where something follows them.
  bool TryAdvanceStringIfEquals(std::string_view symbols);
  std::optional<int64_t> TryAdvanceNumber();
  /// None where no letter or digit stands; what separates its parts is passed over.
  std::optional<ModelNumber> TryAdvanceModelNumber();
  bool IsCurrentLetter() const;

 private:
  const std::string_view _data;
  size_t _iterator = 0;
  int _bracketsStack = 0;
};

}  // namespace Ortavia::Velodash::Startup
