/*
 * Builds decorated log lines and writes them to the engine's log, then calls the hook for their
 * level. A public call goes through Begin and Put; Put composes the text at once and either writes
 * it or, on another thread of a running application, buffers it. Buffered lines leave through
 * Flush, which the frame hook, the next main-thread call and the destructor run. The list of
 * loggers has no lock, so loggers of a running application are made and ended on the main thread.
 */
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

#include "engine/core/Format.h"
#include "engine/core/Static.h"
#include "engine/core/Strings.h"
#include "engine/host/Device.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using engine::Caller;
using engine::LogLevel;

namespace RiruzuraVozav::Base {

// Spreads a burst over several frames: 25 buffered lines leave as 10, 10 and 5 when nothing else
// flushes.
static constexpr size_t linesAFrame = 10;
static engine::Static<std::vector<DecoratedLogger*>> loggers;  // those of a running application
static std::atomic<int> waiting = 0;                           // lines of other threads, in all of them

// Sets IsValid, which the logger's constructor checks. The separator count is held to 0..100, so
// -3 becomes 0.
DecoratedLogger::Format::Format(std::string headerPrefix, std::string headerSuffix, std::string messageSuffix,
                                std::string exceptionPrefix, std::string exceptionSuffix,
                                int maxClassSeparators)
    : HeaderPrefix(std::move(headerPrefix)),
      HeaderSuffix(std::move(headerSuffix)),
      MessageSuffix(std::move(messageSuffix)),
      ExceptionPrefix(std::move(exceptionPrefix)),
      ExceptionSuffix(std::move(exceptionSuffix)),
      MaxClassSeparators(std::clamp(maxClassSeparators, 0, 100)),
      IsValid(true) {}

DecoratedLogger::TimeFormat::TimeFormat(std::string stdTimeFormat, std::string totalSecondsFormat,
                                        std::string openBracket, std::string closeBracket)
    : StdTimeFormat(std::move(stdTimeFormat)),
      TotalSecondsFormat(std::move(totalSecondsFormat)),
      OpenBracket(std::move(openBracket)),
      CloseBracket(std::move(closeBracket)),
      IsValid(true) {}

bool DecoratedLogger::TimeFormat::IsEmpty() const {
  return engine::IsBlank(StdTimeFormat) && engine::IsBlank(TotalSecondsFormat);
}

const DecoratedLogger::Format& DecoratedLogger::DefaultFormat() {
  static const Format format("<b>[Header]</b>", "\n", "\n", "With Exception: ", "\n", 2);
  return format;
}
const DecoratedLogger::TimeFormat& DecoratedLogger::DefaultTimeFormat() {
  static const TimeFormat format("hh\\:mm\\:ss\\.fff", "0.000", "[", "]");
  return format;
}

DecoratedLogger::DecoratedLogger(Format format, TimeFormat timeFormat, bool)
    : _format(std::move(format)), _timeFormat(std::move(timeFormat)), _utcBaseTime(engine::Time::UtcNow()) {
  if (!_format.IsValid || !_timeFormat.IsValid) Log::Error("Invalid Format");
  isDebug_ = engine::Device::Profile().developmentBuild;
  isAndroid_ = ApplicationHelper::IsAndroid();
  std::optional<bool> playing = ApplicationHelper::IsPlaying();
  // An empty answer is asserted and then taken as not playing: such a logger writes directly and
  // isn't listed for the frame hook.
  Log::Assert(playing.has_value(), "a logger is made on the main thread");
  _isInPlaymode = playing.value_or(false);
  if (_isInPlaymode) loggers->push_back(this);
}

DecoratedLogger::~DecoratedLogger() {
  std::erase(*loggers, this);
  // No frame hook will visit this logger again, so everything still buffered is written now, even
  // if it is disabled.
  Flush(SIZE_MAX);
}

const bool DecoratedLogger::hooked_ = engine::FrameLoop::On(engine::Phase::Answers, [] {
  if (waiting == 0) return;
  // Walks a copy, because a hook called while writing may make a logger and so change the list.
  // Disabled loggers keep their lines.
  for (DecoratedLogger* logger : std::vector(*loggers)) {
    if (logger->_isEnabled) logger->Flush(linesAFrame);
  }
});

// Writes up to `most` buffered lines, oldest first. The count covers all loggers, so it only saves
// the lock when nobody has lines; this logger's own buffer may still be empty.
void DecoratedLogger::Flush(size_t most) {
  for (; most > 0 && waiting > 0; --most) {
    std::unique_lock lock(mutex_);
    if (_bufferedLogActions.empty()) return;
    Line line = std::move(_bufferedLogActions.front());
    _bufferedLogActions.pop_front();
    --waiting;
    // Unlocked before writing, because a hook that logs again comes back here through Begin and
    // would lock the same mutex twice. The line is already out of the buffer, so it isn't written
    // twice.
    lock.unlock();
    Write(line);
  }
}

bool DecoratedLogger::Begin() {
  if (!_isEnabled) return false;
  // Lines from other threads are older than the one about to be logged, so they go out first, up
  // to the limit.
  if (ThreadHelper::IsOnMainThread()) Flush(linesAFrame);
  return true;
}

// The Android flag adds to the build flag: a mode of Android alone passes there in debug and
// release builds alike.
bool DecoratedLogger::Passes(EEnableMode enableMode) const {
  EEnableMode build = isDebug_ ? EEnableMode::Debug : EEnableMode::Release;
  return HasAny(enableMode, build) || (isAndroid_ && HasAny(enableMode, EEnableMode::Android));
}

// An exception is logged by itself and then again as the composed line. The engine gets assertions
// and exceptions as errors, while the hooks below still go by the original level.
void DecoratedLogger::Write(const Line& line) {
  if (line.exception) engine::LogException(line.exception, {}, line.at);
  bool isError = line.level == LogLevel::Exception || line.level == LogLevel::Assertion;
  engine::Log(isError ? LogLevel::Error : line.level, line.text, line.meaning, line.at);
  const Hook& hook = line.level == LogLevel::Information ? OnPostPrint
                     : line.level == LogLevel::Warning   ? OnPostWarning
                     : line.level == LogLevel::Assertion ? OnPostAssert
                                                         : OnPostError;
  // Exceptions have a hook with one more argument and don't reach OnPostError, even when
  // OnPostException is empty.
  if (line.level == LogLevel::Exception) {
    if (OnPostException) OnPostException(line.at, line.text, line.exception);
  } else if (hook) {
    hook(line.at, line.text);
  }
}

void DecoratedLogger::Put(LogLevel level, const std::string& message, const std::exception_ptr& exception,
                          const Caller& at) {
  // The text is made on the calling thread, so its time and thread number are those of the call
  // and not of the later writing.
  Line line{level, GenerateMessage(level, message, exception, at), message, exception, at};
  if (exception) line.meaning += engine::Describe(exception);
  // Outside a running application the logger isn't listed for the frame hook, so a buffered line
  // could wait long; it is written from any thread instead.
  if (ThreadHelper::IsOnMainThread() || !_isInPlaymode) return Write(line);
  std::lock_guard lock(mutex_);
  _bufferedLogActions.push_back(std::move(line));
  // Counted under the lock, so Flush can't take the line and lower the count before it was raised.
  ++waiting;
}

void DecoratedLogger::Print(const std::string& message, Caller at) {
  if (Begin()) Put(LogLevel::Information, message, nullptr, at);
}
void DecoratedLogger::Warning(const std::string& message, Caller at) {
  if (Begin()) Put(LogLevel::Warning, message, nullptr, at);
}
void DecoratedLogger::Error(const std::string& message, Caller at) {
  if (Begin()) Put(LogLevel::Error, message, nullptr, at);
}
void DecoratedLogger::Assert(bool value, const std::string& message, Caller at) {
  // Begin comes first, so even an assertion that holds lets waiting lines out.
  if (Begin() && !value) Put(LogLevel::Assertion, message, nullptr, at);
}
void DecoratedLogger::Exception(const std::exception_ptr& exception, const std::string& message, Caller at) {
  if (Begin()) Put(LogLevel::Exception, message, exception, at);
}

static std::string TextOf(const ILogger::Text& message) { return message ? message() : std::string(); }

// The text is a function, called only once the filter has passed, so a filtered line costs no
// string. Print runs Begin again, so up to twenty waiting lines may go out first.
void DecoratedLogger::PrintFiltered(const Text& message, EEnableMode enableMode, Caller at) {
  if (Begin() && Passes(enableMode)) Print(TextOf(message), at);
}
void DecoratedLogger::MessageFiltered(const Text& message, EEnableMode enableMode, Caller at) {
  if (Begin() && Passes(enableMode)) Message(TextOf(message), at);
}
void DecoratedLogger::WarningFiltered(const Text& message, EEnableMode enableMode, Caller at) {
  if (Begin() && Passes(enableMode)) Warning(TextOf(message), at);
}
void DecoratedLogger::ErrorFiltered(const Text& message, EEnableMode enableMode, Caller at) {
  if (Begin() && Passes(enableMode)) Error(TextOf(message), at);
}

// ---- How a line is built ----

/// Blanks up to so many, unless a line has just begun.
static void Space(std::string& text, size_t wanted) {
  // Tops up and never removes: "#LOG" with 2 wanted gets two blanks, "#LOG " gets one.
  size_t last = text.find_last_not_of(" \t");
  if (last == text.npos || text[last] == '\n' || text[last] == '\r') return;
  size_t have = text.size() - last - 1;
  if (have < wanted) text.append(wanted - have, ' ');
}

/// "Sources/game/UI/Garage.cpp" with two separators: "game/UI/Garage".
static std::string_view ShortPath(std::string_view path, int maxSeparators) {
  path = path.substr(0, path.rfind('.'));
  size_t from = path.size();
  for (int i = 0; i <= maxSeparators; ++i) {
    // Steps back one separator at a time. The test for 0 keeps from - 1 from wrapping round.
    from = from == 0 ? path.npos : path.find_last_of("/\\", from - 1);
    if (from == path.npos) break;
  }
  if (from != path.npos) return path.substr(from + 1);
  size_t separators = size_t(std::ranges::count_if(path, [](char c) { return c == '/' || c == '\\'; }));
  // With exactly the wanted number the first part goes: two separators turn "game/UI/Garage" into
  // "UI/Garage". With fewer, the path stays whole.
  if (maxSeparators > 0 && separators == size_t(maxSeparators))
    return path.substr(path.find_first_of("/\\") + 1);
  return path;
}

// Puts together level, times, header, place and message, as in "#LOG  [time]  Net
// game/UI/Garage.Open". If that throws, the caller still gets the place and the message, so
// logging doesn't fail because of a format.
std::string DecoratedLogger::GenerateMessage(LogLevel level, const std::string& message,
                                             const std::exception_ptr& exception, const Caller& at) const {
  try {
    std::string line;
    line.reserve(message.size() + 384);
    if (!ThreadHelper::IsOnMainThread())
      line += "Thread: " + std::to_string(ThreadHelper::CurrentNumber()) + "  ";
    // Indexed by the level's number, so the order must follow LogLevel.
    static constexpr const char* words[] = {"LOG", "WARNING", "ASSERT ERROR", "ERROR", "EXCEPTION"};
    line += "#";
    line += words[int(level)];
    Space(line, 2);

    engine::TimeSpan elapsed = engine::Time::UtcNow() - _utcBaseTime;
    auto addTime = [&](const std::string& format, auto value) {
      if (engine::IsBlank(format)) return;
      Space(line, 2);
      std::string text = engine::ToText(value, format);
      // A text over 32 characters is left out and the brackets stay empty.
      line += _timeFormat.OpenBracket + (text.size() <= 32 ? text : "") + _timeFormat.CloseBracket;
    };
    addTime(_timeFormat.StdTimeFormat, elapsed);
    addTime(_timeFormat.TotalSecondsFormat, elapsed.TotalSeconds());
    Space(line, 2);

    line += _format.HeaderPrefix;
    // Widens the gap to four. With an empty prefix, the two blanks already there count.
    Space(line, 4);
    line += ShortPath(at.File(), _format.MaxClassSeparators);
    line += ".";
    line += at.Method();
    Space(line, 4);
    line += _format.HeaderSuffix;
    if (exception)
      line += _format.ExceptionPrefix + engine::ErrorInfo(exception).message + _format.ExceptionSuffix;
    if (!message.empty()) line += message + _format.MessageSuffix;
    return line;
  } catch (...) {
    engine::LogError("Exception in logger GenerateMessage");
    engine::LogInfo(engine::ErrorInfo(std::current_exception()).message);
    return std::string(at.File()) + "." + std::string(at.Method()) + ":\n" + message;
  }
}

// Shows the file name without folders, as no separators are allowed, and only the total seconds,
// as the other time format is blank.
engine::Ref<DecoratedLogger> DecoratedLoggerExtensions::BuildEditorLogger(const std::string& header) {
  Log::Assert(ApplicationHelper::IsEditor(), "this logger is for the editor");
  return engine::New<DecoratedLogger>(
      DecoratedLogger::Format(header, "\n", "\n", "With Exception: ", "\n", 0),
      DecoratedLogger::TimeFormat("", "00.000", "[", "]"));
}

// Keeps two separators of the path. A blank time format leaves out that time with its brackets.
engine::Ref<DecoratedLogger> MakeAreaLogger(const std::string& headerPrefix, const std::string& stdTimeFormat,
                                            const std::string& totalSecondsFormat) {
  return engine::New<DecoratedLogger>(
      DecoratedLogger::Format(headerPrefix, "\n", "\n", "With Exception: ", "\n", 2),
      DecoratedLogger::TimeFormat(stdTimeFormat, totalSecondsFormat, "[", "]"));
}

}  // namespace RiruzuraVozav::Base
