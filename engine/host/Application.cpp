#include "engine/host/Application.h"

#include <thread>

#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Preferences.h"

namespace engine {

namespace {

struct State {
  bool running = false, quitting = false, paused = false, focused = true;
  int exitCode = 0;
};
State state;
std::thread::id mainThread = std::this_thread::get_id();

Static<Event<bool>> pausedEvent, focusedEvent;
Static<Event<>> quittingEvent;

template <class... Args>
void Raise(const Event<Args...>& event, Args... args) {
  try {
    event(args...);
  } catch (...) {
    LogException(std::current_exception());
  }
}

}  // namespace

void Application::Start(const Options& options) {
  if (state.running) throw StateError("the application runs already");
  state = {.running = true};
  mainThread = std::this_thread::get_id();
  if (!options.dataFolder.empty()) Folders::SetData(options.dataFolder);
  if (!options.contentFolder.empty()) Folders::SetContent(options.contentFolder);
  Time::Start();
  for (LoadStage stage : {LoadStage::Registration, LoadStage::CodeLoaded, LoadStage::BeforeSplash,
                          LoadStage::BeforeFirstScene, LoadStage::AfterFirstScene}) {
    FrameLoop::Run(stage);
  }
}

void Application::End() {
  if (!state.running) return;
  state.quitting = true;
  Raise(Quitting());
  FrameLoop::RunEnd();
  Preferences::Save();
  ResetStatics();
  state = {};
}

bool Application::IsRunning() { return state.running; }
bool Application::IsMainThread() { return std::this_thread::get_id() == mainThread; }

int Application::Run() {
  while (!state.quitting) FrameLoop::RunFrame();
  return state.exitCode;
}

void Application::Quit(int exitCode) {
  if (state.quitting) return;
  state.quitting = true;
  state.exitCode = exitCode;
}
bool Application::IsQuitting() { return state.quitting; }

void Application::SetPaused(bool paused) {
  if (state.paused == paused) return;
  state.paused = paused;
  if (!paused) Time::SkipPause();
  Raise(Paused(), paused);
  if (paused) Preferences::Save();  // the system may end a paused application without a word
}

void Application::SetFocused(bool focused) {
  if (state.focused == focused) return;
  state.focused = focused;
  Raise(Focused(), focused);
}

bool Application::IsPaused() { return state.paused; }
bool Application::IsFocused() { return state.focused; }

Event<bool>& Application::Paused() { return *pausedEvent; }
Event<bool>& Application::Focused() { return *focusedEvent; }
Event<>& Application::Quitting() { return *quittingEvent; }

}  // namespace engine
