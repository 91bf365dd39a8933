// check-content [FOLDER]: loads all of a content folder, the game's if none is named, and reports every fault
// with file, object and field.
#include <cstdio>

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"

using namespace engine;

namespace {

struct Faults : LogHandler {
  void Write(const LogEntry& entry) override {
    if (entry.level < LogLevel::Assertion) return;
    ++count;
    std::printf("%s\n", entry.text.c_str());
  }
  int count = 0;
};

}  // namespace

int main(int argumentCount, char** arguments) {
  Faults faults;
  SetLogHandler(&faults);
  Application::Start(
      {.window = false, .picture = false, .contentFolder = argumentCount > 1 ? arguments[1] : ""});
  int files = 0;
  try {
    files = Assets::LoadAll();
  } catch (...) {
    LogException(std::current_exception());
  }
  Application::End();
  std::printf("Content: %d files, %d faults\n", files, faults.count);
  SetLogHandler(nullptr);
  return faults.count > 0;
}
