/*
 * Reads the name of a graphics chip from left to right, with one position that the methods share.
 * They move it through AdvanceSymbols, which keeps the bracket depth in step. Reading a number or
 * a model may move the position even when nothing is returned.
 */
#include "Sources/game/Parameters/DeviceTierConfigs/GpuNameParser.h"

#include "engine/core/Strings.h"

namespace Ortavia::Velodash::Startup {

REFLECT(GpuNameParser::ModelNumber) {
  FIELD(_prefix);
  FIELD(_suffix);
  FIELD(_index);
}
REFLECT(GpuNameParser::CoresData) {
  FIELD(_prefix);
  FIELD(_coresCount);
}

namespace {

constexpr std::string_view OpenBrackets = "{[(", CloseBrackets = "}])", InnerSeparator = "-_.,";
constexpr size_t LongestPart = 64;

// Names are ASCII, but for signs that are no part of a model.
bool IsOneOf(char c, std::string_view characters) { return characters.find(c) != std::string_view::npos; }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsWhiteSpace(char c) { return IsOneOf(c, " \t\r\n\v\f"); }

}  // namespace

std::optional<int64_t> GpuNameParser::ModelNumber::IndexAsNumber() const {
  return engine::TryParse<int64_t>(_index);
}

bool GpuNameParser::IsCurrentBracket() const {
  return HasCurrent() && (IsOneOf(Current(), OpenBrackets) || IsOneOf(Current(), CloseBrackets));
}
bool GpuNameParser::IsCurrentLetter() const { return HasCurrent() && IsLetter(Current()); }

void GpuNameParser::AdvanceSymbols(int count) {
  if (count < 0) throw engine::ArgumentError("a name is read forwards only");
  for (; count > 0 && HasCurrent(); --count, ++_iterator) {
    // A bracket counts once it is passed, so an opening one is itself still at the outer depth.
    // The kinds of brackets are not told apart.
    _bracketsStack += IsOneOf(Current(), OpenBrackets) - IsOneOf(Current(), CloseBrackets);
  }
}

bool GpuNameParser::FindSplitWhiteSpaceAndNotWhiteSpace() {
  // The first word has no white space before it, so it needs its own case.
  if (_iterator == 0 && HasCurrent() && !IsWhiteSpace(Current())) return true;
  while (HasCurrent()) {
    bool wasWhiteSpace = IsWhiteSpace(Current());
    AdvanceSymbols(1);
    if (wasWhiteSpace && HasCurrent() && !IsWhiteSpace(Current())) return true;
  }
  return false;
}

bool GpuNameParser::TryAdvanceStringIfEquals(std::string_view symbols) {
  // At least one character must follow the symbols, so a bare "MP" at the end is no match.
  if (_iterator + symbols.size() >= _data.size()) return false;
  if (!engine::SameIgnoringCase(_data.substr(_iterator, symbols.size()), symbols)) return false;
  AdvanceSymbols(int(symbols.size()));
  return true;
}

std::optional<int64_t> GpuNameParser::TryAdvanceNumber() {
  size_t start = _iterator;
  while (HasCurrent() && IsDigit(Current())) AdvanceSymbols(1);
  return engine::TryParse<int64_t>(_data.substr(start, _iterator - start));
}

std::optional<GpuNameParser::ModelNumber> GpuNameParser::TryAdvanceModelNumber() {
  ModelNumber model;
  for (; HasCurrent(); AdvanceSymbols(1)) {
    char c = Current();
    if (IsOneOf(c, InnerSeparator)) continue;
    if (!IsLetter(c) && !IsDigit(c)) break;
    // Once a letter follows the digits, all the rest is suffix: "G-78x2" gives prefix G, index 78
    // and suffix x2, with the separator dropped.
    bool isSuffix = !model._suffix.empty() || (IsLetter(c) && !model._index.empty());
    std::string& part = isSuffix ? model._suffix : IsDigit(c) ? model._index : model._prefix;
    // An overlong part gives up the whole model, with the position left in the middle of the word.
    if (part.size() == LongestPart) return {};
    part += c;
  }
  return model.IsEmpty() ? std::nullopt : std::optional(model);
}

}  // namespace Ortavia::Velodash::Startup
