/*
 * Puts the caller's file and method before a message and passes the line on to the engine's log,
 * together with the place itself. Nothing is buffered here, and only an assertion that holds
 * writes nothing. The helpers at the end ask the engine about the thread, the run and the
 * platform.
 */
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

#include <atomic>

#include "engine/host/Application.h"
#include "engine/host/Device.h"

namespace RiruzuraVozav::Base {

std::string Log::GetClassName(std::string_view path) {
  path.remove_prefix(path.find_last_of("/\\") + 1);  // none: from the start
  // Only the last dot cuts: "Garage.test.cpp" gives "Garage.test", and a name without a dot stays
  // whole.
  return std::string(path.substr(0, path.find_last_of('.')));
}

static std::string Line(const engine::Caller& at, const char* separator, const std::string& message) {
  return Log::GetClassName(at.File()) + "." + std::string(at.Method()) + separator + message;
}

void Log::Error(const std::string& message, engine::Caller at) {
  engine::LogError(Line(at, ": ", message), at);
}
void Log::Assert(bool value, const std::string& message, engine::Caller at) {
  if (!value) engine::LogError(Line(at, ": ASSERTED: ", message), at);
}
void Log::Exception(const std::string& message, const std::exception_ptr& exception, engine::Caller at) {
  // Two entries: first the exception itself, then an error line that says in which context it
  // came.
  engine::LogException(exception, {}, at);
  engine::Log(engine::LogLevel::Error, Line(at, ": exception context: ", message),
              message + engine::Describe(exception), at);
}
void Log::Print(const std::string& message, engine::Caller at) {
  engine::LogInfo(Line(at, ": ", message), at);
}
void Log::Warning(const std::string& message, engine::Caller at) {
  engine::LogWarning(Line(at, ": ", message), at);
}

bool ThreadHelper::IsOnMainThread() { return engine::Application::IsMainThread(); }

int ThreadHelper::CurrentNumber() {
  static std::atomic<int> last = 0;
  // Set at a thread's first call and kept for its life. The counter is atomic, so two threads
  // can't get the same number.
  thread_local int number = ++last;
  return number;
}

std::optional<bool> ApplicationHelper::IsPlaying() {
  // Empty is not the same as false: a caller has to check that there is an answer before reading
  // it.
  if (!ThreadHelper::IsOnMainThread()) return {};
  return engine::Application::IsRunning();
}
bool ApplicationHelper::IsEditor() { return engine::Device::Profile().editor; }
bool ApplicationHelper::IsAndroid(bool) { return engine::Device::Profile().platform == "Android"; }
bool ApplicationHelper::IsIos(bool) { return engine::Device::Profile().platform == "Ios"; }
bool ApplicationHelper::IsAndroidOrIos(bool onlyDevice) { return IsAndroid(onlyDevice) || IsIos(onlyDevice); }

}  // namespace RiruzuraVozav::Base
