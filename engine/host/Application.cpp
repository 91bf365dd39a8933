#include "engine/host/Application.h"

#include <malloc.h>

#include <chrono>
#include <cmath>
#include <thread>

#include "engine/core/MainThread.h"
#include "engine/core/Static.h"
#include "engine/host/Device.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "engine/host/Window.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Preferences.h"

namespace engine {

namespace {

struct State {
  bool running = false, quitting = false, paused = false, focused = true;
  int exitCode = 0;
};
State state;

const bool hooked = FrameLoop::On(Phase::Answers, DeliverLog);

Static<Event<bool>> pausedEvent, focusedEvent;
Static<Event<>> quittingEvent;
Static<std::string> firstScene;

template <class... Args>
void Raise(const Event<Args...>& event, Args... args) {
  try {
    event(args...);
  } catch (...) {
    LogException(std::current_exception());
  }
}

/// Keeps to the frame rate in a window; off-screen frames follow each other at once.
std::chrono::steady_clock::time_point WaitForNext(std::chrono::steady_clock::time_point due) {
  auto now = std::chrono::steady_clock::now();
  if (!Window::IsShown()) return now;
  double rate = Screen::FramesPerSecond();
  // Where showing a picture waits for the screen already, this must not make it miss its turn.
  if (Screen::VSyncCount() > 0) rate *= 1.1;
  due += std::chrono::nanoseconds(std::llround(1e9 / rate));
  if (due < now) return now;
  std::this_thread::sleep_until(due);
  return due;
}

}  // namespace

void Application::Start(const Options& options) {
  if (state.running) throw StateError("the application runs already");
  // Pictures and models come and go: each in a piece of its own, which the system gets back at once.
  mallopt(M_MMAP_THRESHOLD, 128 * 1024);
  // What a picture asks for and frees stays for the next one: to give it back each time would take longer
  // than to draw a window.
  mallopt(M_TRIM_THRESHOLD, 2 << 20);
  if (!options.dataFolder.empty()) Folders::SetData(options.dataFolder);
  if (!options.contentFolder.empty()) Folders::SetContent(options.contentFolder);
  if (!options.madeFolder.empty()) Folders::SetMade(options.madeFolder);
  if (!options.deviceProfile.empty()) Device::SetProfile(Device::ReadProfile(options.deviceProfile));
  if (options.window || options.picture) Window::Open(options.window, options.pictureHeight);
  if (options.window && options.deviceProfile.empty()) {
    DeviceProfile profile = Device::Profile();
    Window::DescribeMachine(profile);
    Device::SetProfile(profile);
  }
  state = {.running = true};
  Time::Start();
  for (LoadStage stage : {LoadStage::Registration, LoadStage::CodeLoaded, LoadStage::BeforeSplash,
                          LoadStage::BeforeFirstScene}) {
    FrameLoop::Run(stage);
  }
  *firstScene = options.firstScene;
  FrameLoop::Run(LoadStage::FirstScene);
  if (options.firstScene.empty()) OnFirstSceneLoaded();
}
const std::string& Application::FirstScene() { return *firstScene; }
void Application::OnFirstSceneLoaded() { FrameLoop::Run(LoadStage::AfterFirstScene); }

void Application::End() {
  if (!state.running) return;
  if (FrameLoop::inFrame_) throw StateError("the application can't end inside a frame: Quit asks for it");
  state.quitting = true;
  Raise(Quitting());
  FrameLoop::RunEnd();
  Preferences::Save();
  Window::Close();
  DeliverLog();
  ResetStatics();
  state = {};
}

bool Application::IsRunning() { return state.running; }
bool Application::IsMainThread() { return engine::IsMainThread(); }

int Application::Run() {
  auto next = std::chrono::steady_clock::now();
  while (!state.quitting) {
    if (state.paused && Window::IsShown()) {
      Window::ReadEvents(0.1);
      FrameLoop::Run(Phase::Background);
      continue;
    }
    FrameLoop::RunFrame();
    next = WaitForNext(next);
  }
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
