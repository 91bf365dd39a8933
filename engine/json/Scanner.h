// Looks through a JSON text step by step. The quick reader only says that a text is bad; this says where.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/json/Path.h"

namespace engine::json {

/// How many bytes the UTF-8 sign at the start of a text has; 0 when it is none.
size_t SignLength(std::string_view text);

class Scanner {
 public:
  Scanner(std::string_view text, int maxDepth) : text_(text), maxDepth_(maxDepth) {}

  /// Throws the Error for the first thing that is wrong; returns when nothing is. `visit` sees where each
  /// value starts, and ends the scan by giving false.
  void Scan(const std::function<bool()>& visit);

  const json::Path& Path() const { return path_; }
  int Line() const;

 private:
  bool ScanValue(const std::function<bool()>& visit);
  bool ScanObject(const std::function<bool()>& visit);
  bool ScanArray(const std::function<bool()>& visit);
  std::string_view ScanText();  // without its quotes, as it is written
  void ScanEscape();
  unsigned ScanUnit();  // of UTF-16
  void ScanNumber();
  void SkipBlanks();
  bool Take(char sign);
  [[noreturn]] void Fail(const std::string& message) const;

  std::string_view text_;
  int maxDepth_;
  size_t at_ = 0;
  json::Path path_;
};

}  // namespace engine::json
