// Log lines that say when, from which area and from where in the code they come.
#pragma once

#include <deque>
#include <mutex>

#include "engine/core/DateTime.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::Base {

/// Lines of other threads are built there and written on the main thread, in their order. A logger that was
/// made before the application runs has no frames to wait for, and writes them at once.
class DecoratedLogger final : public engine::Object, public ILogger {
 public:
  struct Format {
    std::string HeaderPrefix, HeaderSuffix, MessageSuffix, ExceptionPrefix, ExceptionSuffix;
    int MaxClassSeparators = 0;  // of the caller's path, 0 to 100
    bool IsValid = false;        // made by the constructor
    Format() = default;
    Format(std::string headerPrefix, std::string headerSuffix, std::string messageSuffix,
           std::string exceptionPrefix, std::string exceptionSuffix, int maxClassSeparators);
  };
  struct TimeFormat {
    std::string StdTimeFormat, TotalSecondsFormat, OpenBracket, CloseBracket;
    bool IsValid = false;
    TimeFormat() = default;
    TimeFormat(std::string stdTimeFormat, std::string totalSecondsFormat, std::string openBracket,
               std::string closeBracket);
    bool IsEmpty() const;
  };
  static const Format& DefaultFormat();
  static const TimeFormat& DefaultTimeFormat();

  /// The last argument only means something in an editor.
  DecoratedLogger(Format format, TimeFormat timeFormat, bool allowEditorLogBuffer = false);
  ~DecoratedLogger() override;

  // Called after a line was written; nobody needs to set them.
  using Hook = std::function<void(const engine::Caller& at, const std::string& line)>;
  Hook OnPostError, OnPostAssert, OnPostWarning, OnPostPrint;
  std::function<void(const engine::Caller& at, const std::string& line, const std::exception_ptr& exception)>
      OnPostException;

  bool IsEnabled() const { return _isEnabled; }
  void SetIsEnabled(bool enabled) { _isEnabled = enabled; }
  ELogFlags LogFlags() const { return ELogFlags::All; }

  bool IsDebug() const override { return isDebug_; }
  void ErrorFiltered(const Text& message, EEnableMode enableMode, engine::Caller at = {}) override;
  void Error(const std::string& message, engine::Caller at = {}) override;
  void Assert(bool value, const std::string& message, engine::Caller at = {}) override;
  void Exception(const std::exception_ptr& exception, const std::string& message,
                 engine::Caller at = {}) override;
  void PrintFiltered(const Text& message, EEnableMode enableMode, engine::Caller at = {}) override;
  void Print(const std::string& message, engine::Caller at = {}) override;
  void MessageFiltered(const Text& message, EEnableMode enableMode, engine::Caller at = {}) override;
  void Message(const std::string& message, engine::Caller at = {}) override { Print(message, at); }
  void WarningFiltered(const Text& message, EEnableMode enableMode, engine::Caller at = {}) override;
  void Warning(const std::string& message, engine::Caller at = {}) override;

 private:
  struct Line {
    engine::LogLevel level;
    std::string text;
    std::string meaning;  // without place and time
    std::exception_ptr exception;
    engine::Caller at;
  };
  bool Begin();
  bool Passes(EEnableMode enableMode) const;
  void Put(engine::LogLevel level, const std::string& message, const std::exception_ptr& exception,
           const engine::Caller& at);
  void Write(const Line& line);
  void Flush(size_t most);
  std::string GenerateMessage(engine::LogLevel level, const std::string& message,
                              const std::exception_ptr& exception, const engine::Caller& at) const;

  const Format _format;
  const TimeFormat _timeFormat;
  const engine::DateTime _utcBaseTime;
  std::atomic<bool> _isEnabled = true;
  bool _isInPlaymode;
  bool isDebug_, isAndroid_;  // as of its making: other threads ask, too
  std::mutex mutex_;
  std::deque<Line> _bufferedLogActions;
  static const bool hooked_;
};

struct DecoratedLoggerExtensions {
  /// For tools of an editor; elsewhere it complains, and works all the same.
  static engine::Ref<DecoratedLogger> BuildEditorLogger(const std::string& header);
};

/// As all areas of the game have it: their tag in colour, and one of the two times.
engine::Ref<DecoratedLogger> MakeAreaLogger(const std::string& headerPrefix, const std::string& stdTimeFormat,
                                            const std::string& totalSecondsFormat = "");

}  // namespace RiruzuraVozav::Base
