/*
 * Takes log entries from any thread, thins out repeated faults and passes the rest to one handler
 * and to the listeners. An entry from Warning up must first pass Faults, which counts by place and
 * meaning; then Write gives it to the handler on the calling thread. Listeners run on the main
 * thread only: entries written there reach them at once, others wait in a queue under the mutex
 * until DeliverLog takes them out.
 */
#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <unordered_map>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/MainThread.h"
#include "engine/core/Stack.h"
#include "engine/core/Static.h"

namespace engine {

std::string_view Caller::Method() const {
  std::string_view name = function;
  if (name != "operator()") return name;
  // "auto Shop::Open(int) const::(anonymous class)::operator()() const": what stands before "(int)"
  name = signature;
  // Finds the bracket that closes the parameters of the enclosing method; the loop then walks back
  // to its partner, counting nested pairs, which leaves "auto Shop::Open" and so "Open".
  size_t end = name.rfind(')', name.find("::(anonymous class)"));
  if (end == name.npos) return function;
  int depth = 1;
  while (end > 0 && depth > 0) {
    --end;
    depth += (name[end] == ')') - (name[end] == '(');
  }
  name = name.substr(0, end);
  return name.substr(name.find_last_of(": ") + 1);
}

std::string_view Caller::File() const { return PathInProject(file); }

namespace {

class StandardError : public LogHandler {
 public:
  std::atomic<LogLevel> least = LogLevel::Information;

  void Write(const LogEntry& entry) override {
    if (entry.level < least) return;
    static constexpr const char* levels[] = {"", "warning: ", "assertion: ", "error: ", "exception: "};
    std::string lines = std::string(entry.at.File()) + ":" + std::to_string(entry.at.line) + ": " +
                        levels[int(entry.level)] + std::string(entry.at.Method()) + ": " + entry.text + "\n";
    // For the other levels the stack only names the caller, which the line already shows.
    if (entry.level == LogLevel::Exception && !entry.stack.empty()) lines += entry.stack + "\n";
    std::fputs(lines.c_str(), stderr);  // one call, so that entries of several threads stay whole
  }
};

StandardError standardError;
std::atomic<LogHandler*> handler = &standardError;

Static<Event<const LogEntry&>> listeners;
bool telling = false;  // on the main thread

std::mutex mutex;
std::vector<LogEntry> undelivered;

void Tell(const LogEntry& entry) {
  if (telling) return;
  telling = true;
  try {
    (*listeners)(entry);
  } catch (...) {
    // Runs while telling is still true, so the failure reaches the handler but not the listeners
    // again.
    LogException(std::current_exception());
  }
  telling = false;
}

void Write(LogEntry entry) {
  entry.isOfMainThread = IsMainThread();
  // Called without a lock, so a handler must bear calls from several threads at once.
  handler.load()->Write(entry);
  if (entry.isOfMainThread) {
    Tell(entry);
  } else {
    std::lock_guard lock(mutex);
    undelivered.push_back(std::move(entry));
  }
}

/// How often each fault has come in this run.
class Faults {
 public:
  static size_t PlaceOf(LogLevel level, const Caller& at) {
    // The level sits above the bits of the line number, so a warning and an error from one line
    // count apart.
    return std::hash<std::string_view>()(at.file) + at.line + (size_t(level) << 32);
  }

  /// Puts its number before the text. False when it isn't to be written.
  static bool Admit(size_t place, std::string_view meaning, std::string& text) {
    uint64_t times;
    {
      std::lock_guard lock(mutex_);
      // Forget empties the table, so the first fault after it has to register again.
      if (places_.empty()) detail::AtReset(Forget, nullptr);
      Counts& counts = places_[place];
      size_t key = std::hash<std::string_view>()(meaning);
      // Meanings already known keep their own count; new ones beyond the limit share the count
      // under 0, which bounds the memory for each place.
      if (counts.size() >= mostMeanings && !counts.contains(key)) key = 0;  // it names a new number each time
      times = ++counts[key];
    }
    // The smallest power of ten that isn't below times: 7 gives 10 and is dropped, 100 gives 100
    // and is written.
    uint64_t round = 1;
    while (round < times) round *= 10;
    if (times != round) return false;
    if (times > 1) text = std::to_string(times) + " times: " + text;
    return true;
  }

 private:
  using Counts = std::unordered_map<size_t, uint64_t>;
  static constexpr size_t mostMeanings = 1000;
  static void Forget(void*) {
    std::lock_guard lock(mutex_);
    places_.clear();
  }

  // No Static: other threads may log while those are emptied.
  inline static std::mutex mutex_;
  inline static std::unordered_map<size_t, Counts> places_;
};

// Goes from the outermost error inwards and ends at the one without an inner error.
std::string StackWithCauses(const std::exception_ptr& error) {
  const ErrorInfo info(error);
  return info.inner
             ? info.Stack() + "\ncaused by " + Describe(info.inner) + "\n" + StackWithCauses(info.inner)
             : info.Stack();
}

}  // namespace

void Log(LogLevel level, std::string text, Caller at) {
  // A copy, because text is moved into the next call and a view of it would not survive that.
  const std::string meaning = text;
  Log(level, std::move(text), meaning, at);
}

void Log(LogLevel level, std::string text, std::string_view meaning, Caller at) {
  if (level >= LogLevel::Warning && !Faults::Admit(Faults::PlaceOf(level, at), meaning, text)) return;
  std::string stack =
      std::string(at.Method()) + " (" + std::string(at.File()) + ":" + std::to_string(at.line) + ")";
  Write({.level = level, .text = std::move(text), .stack = std::move(stack), .at = at});
}

void LogException(const std::exception_ptr& error, std::string_view context, Caller at) {
  std::string text = context.empty() ? Describe(error) : std::string(context) + ": " + Describe(error);
  const std::string meaning = text;
  // The origin is added so that different errors caught at the same place are counted separately.
  if (!Faults::Admit(Faults::PlaceOf(LogLevel::Exception, at) + ErrorInfo(error).Origin(), meaning, text))
    return;
  Write({.level = LogLevel::Exception,
         .text = std::move(text),
         .stack = StackWithCauses(error),
         .at = at,
         .error = error});
}

LogHandler* SetLogHandler(LogHandler* next) { return handler.exchange(next ? next : &standardError); }
void PrintLogFrom(LogLevel least) { standardError.least = least; }

Event<const LogEntry&>& LogListeners() { return *listeners; }

void DeliverLog() {
  std::vector<LogEntry> entries;
  {
    // Only the swap is locked. Other threads can go on logging while listeners run, and what they
    // add waits for the next delivery.
    std::lock_guard lock(mutex);
    entries.swap(undelivered);
  }
  for (const LogEntry& entry : entries) Tell(entry);
}

}  // namespace engine
