// The log as services see it: one for each area of the game.
#pragma once

#include <functional>
#include <string>

#include "engine/core/Log.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {

/// From any thread. The caller's place in the code fills itself in.
class ILogger {
 public:
  // Two groups of bits share one mask: the kinds of build in the low bits, the platforms from 1024
  // up. The Any values are sums, so AnyDebug is 15360 + 2 = 15362; a new platform has to go into
  // AnyPlatform and into the three sums that contain it.
  enum class EEnableMode : int {
    None = 0,
    Release = 1,
    Debug = 2,
    Editor = 1024,
    Android = 2048,
    Ios = 4096,
    Windows = 8192,
    AnyPlatform = 15360,
    AnyCompile = 3,
    AnyDebug = 15362,
    AnyRelease = 15361,
    Any = 15363,
  };
  enum class ELogFlags : int {
    None = 0,
    Print = 1,
    Warning = 2,
    Assert = 4,
    Error = 8,
    Exception = 16,
    All = 31
  };
  /// Only called when the line is written.
  using Text = std::function<std::string()>;

  virtual bool IsDebug() const = 0;
  virtual void ErrorFiltered(const Text& message, EEnableMode enableMode, engine::Caller at = {}) = 0;
  virtual void Error(const std::string& message, engine::Caller at = {}) = 0;
  // The message is a ready text, so the caller builds it even when the value holds.
  virtual void Assert(bool value, const std::string& message, engine::Caller at = {}) = 0;
  virtual void Exception(const std::exception_ptr& exception, const std::string& message,
                         engine::Caller at = {}) = 0;
  virtual void PrintFiltered(const Text& message, EEnableMode enableMode, engine::Caller at = {}) = 0;
  virtual void Print(const std::string& message, engine::Caller at = {}) = 0;
  virtual void MessageFiltered(const Text& message, EEnableMode enableMode, engine::Caller at = {}) = 0;
  virtual void Message(const std::string& message, engine::Caller at = {}) = 0;
  virtual void WarningFiltered(const Text& message, EEnableMode enableMode, engine::Caller at = {}) = 0;
  virtual void Warning(const std::string& message, engine::Caller at = {}) = 0;

 protected:
  // Protected and not virtual: nobody can delete a logger through an ILogger pointer, so its owner
  // has to hold the concrete type.
  ~ILogger() = default;
};

// One shared bit is enough, and None matches nothing. AnyDebug and AnyRelease match through their
// platform bits alone, so platform and build need a question each.
constexpr bool HasAny(ILogger::EEnableMode a, ILogger::EEnableMode b) { return (int(a) & int(b)) != 0; }

}  // namespace RiruzuraVozav::Base
