// Values as lines of the log.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Format.h"
#include "engine/core/Log.h"

struct MyDebugTools {
  /// A character a line, with its code.
  static void DebugStringChars(const std::string& s);
  /// An item a line, with its place when `addIndex` says so.
  template <class T>
  static std::string GetValuesAsString(const std::vector<T>& collection, bool addIndex = false) {
    std::string text;
    for (size_t i = 0; i < collection.size(); ++i) {
      if (addIndex) text += std::to_string(i) + ": ";
      text += engine::ToText(collection[i]) + "\n";
    }
    return text;
  }
  template <class T>
  static void DebugLogCollection(const std::vector<T>& collection, bool addIndex = false,
                                 bool logIfEmpty = true) {
    std::string text = GetValuesAsString(collection, addIndex);
    if (logIfEmpty || !text.empty()) engine::LogInfo(text);
  }
};
