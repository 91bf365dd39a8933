#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>

namespace engine {

std::string_view Caller::Method() const {
  std::string_view name = function;
  if (name != "operator()") return name;
  // "auto Shop::Open(int) const::(anonymous class)::operator()() const": what stands before "(int)"
  name = signature;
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

namespace {

class StandardError : public LogHandler {
 public:
  void Write(const LogEntry& entry) override {
    std::string line = std::string(entry.at.file) + ": " + std::string(entry.at.Method()) + ": " + entry.text + "\n";
    std::fputs(line.c_str(), stderr);  // one call, so that lines of several threads stay whole
  }
};

StandardError standardError;
std::atomic<LogHandler*> handler = &standardError;

}  // namespace

void Log(LogLevel level, std::string text, Caller at) {
  handler.load()->Write({.level = level, .text = std::move(text), .at = at});
}

void LogException(const std::exception_ptr& error, Caller at) {
  LogEntry entry{.level = LogLevel::Exception, .text = Describe(error), .at = at};
  try {
    std::rethrow_exception(error);
  } catch (const Error& e) {
    entry.stack = e.Stack();
  } catch (...) {
  }
  handler.load()->Write(entry);
}

LogHandler* SetLogHandler(LogHandler* next) { return handler.exchange(next ? next : &standardError); }

}  // namespace engine
