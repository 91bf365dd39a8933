// One log for everybody, from any thread.
#pragma once

#include <source_location>
#include <string>
#include <string_view>

#include "engine/core/Error.h"

namespace engine {

template <class... Args>
class Event;

/// Ends the parameters of whatever logs, as `Caller at = {}`: the compiler fills it in where the call stands.
struct Caller {
  const char* file = __builtin_FILE();
  const char* function = __builtin_FUNCTION();
  const char* signature = std::source_location::current().function_name();
  unsigned line = __builtin_LINE();

  /// "OnCarBought", also from a task and from a closure inside the method.
  std::string_view Method() const;
  /// "Sources/game/Garage.cpp"
  std::string_view File() const;
};

enum class LogLevel { Information, Warning, Assertion, Error, Exception };

struct LogEntry {
  LogLevel level = LogLevel::Information;
  std::string text;
  std::string stack;  // a call a line; of an exception where it was made, else only who logged
  Caller at;
  std::exception_ptr error;  // of an exception
  bool isOfMainThread = true;
};

/// What fails in every frame would drown the rest. So warnings and all above are written when they come
/// first, and then only the 10th, 100th, 1000th ... time: "100 times: no lock". The same is what says the
/// same from the same place in the code; an exception comes from where it was made.
void Log(LogLevel level, std::string text, Caller at = {});
/// For a text that differs each time, as by a clock: `meaning` is what it says without that.
void Log(LogLevel level, std::string text, std::string_view meaning, Caller at);
inline void LogInfo(std::string text, Caller at = {}) { Log(LogLevel::Information, std::move(text), at); }
inline void LogWarning(std::string text, Caller at = {}) { Log(LogLevel::Warning, std::move(text), at); }
inline void LogError(std::string text, Caller at = {}) { Log(LogLevel::Error, std::move(text), at); }
/// In a catch block: LogException(std::current_exception()). The context comes first: "Garage/Door: no lock".
void LogException(const std::exception_ptr& error, std::string_view context = {}, Caller at = {});

/// Takes every entry, on the thread that wrote it. The one that is there at the start prints to stderr.
class LogHandler {
 public:
  virtual ~LogHandler() = default;
  virtual void Write(const LogEntry& entry) = 0;
};
/// Gives back the one before. The handler must outlive its time here; none brings back the first one.
LogHandler* SetLogHandler(LogHandler* handler);
/// The first handler leaves out what matters less.
void PrintLogFrom(LogLevel least);

/// Hears of every entry on the main thread: at once of those written there, early in the next frame of the
/// others. What a listener logs itself goes to the handler only.
Event<const LogEntry&>& LogListeners();
/// Tells the listeners what other threads wrote. The frame loop does it.
void DeliverLog();

}  // namespace engine
