// Lines in the world and values in the log, for whoever looks for a fault.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Maths.h"

struct MyDebugTools {
  // Seen for `duration` seconds, where developers look on.
  /// One upright and one level, each `lineLength` to both sides.
  static void DrawCross(engine::Vec3 point, float lineLength, engine::Color color, float duration);
  /// Upright, across the z axis.
  static void DrawRect(engine::Vec3 center, engine::Vec2 halfSize, engine::Color color, float duration);
  /// Lying flat.
  static void DrawXZRect(engine::Vec3 center, engine::Vec2 halfSizeXZ, engine::Color color, float duration);

  /// A character a line, with its code.
  static void DebugStringChars(std::string_view s);
  static void DebugStrings(const std::vector<std::string>& stringsArray) {
    engine::LogInfo(GetValuesAsString(stringsArray));
  }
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
