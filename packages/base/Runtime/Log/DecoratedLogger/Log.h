// The log for code without a logger of its own.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/Log.h"

namespace RiruzuraVozav::Base {

/// Each line begins with the caller's file and method: "Garage.Open: ...".
struct Log {
  static void Error(const std::string& message, engine::Caller at = {});
  static void Assert(bool value, const std::string& message, engine::Caller at = {});
  static void Exception(const std::string& message, const std::exception_ptr& exception,
                        engine::Caller at = {});
  static void Exception(const std::exception_ptr& exception, engine::Caller at = {}) {
    Exception("", exception, at);
  }
  static void Print(const std::string& message, engine::Caller at = {});
  static void Message(const std::string& message, engine::Caller at = {}) { Print(message, at); }
  static void Warning(const std::string& message, engine::Caller at = {});
  /// "Garage" of ".../Garage.cpp".
  static std::string GetClassName(std::string_view path);
};

struct ThreadHelper {
  static bool IsOnMainThread();
  /// 1, 2, 3 ... in the order in which threads asked.
  static int CurrentNumber();
};

struct ApplicationHelper {
  /// No answer off the main thread.
  static std::optional<bool> IsPlaying();
  static bool IsEditor();
  static bool IsAndroid(bool onlyDevice = false);
  static bool IsIos(bool onlyDevice = false);
  static bool IsAndroidOrIos(bool onlyDevice = false);
};

}  // namespace RiruzuraVozav::Base
