#include "tests/driver/Driver.h"

#include <gtest/gtest.h>

#include "engine/core/Random.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/render/Screenshot.h"
#include "engine/scene/Scene.h"

namespace engine {

Driver::Driver(Options options) : options_(std::move(options)), log_(options_.mustTakeFrom) { Start(); }

Driver::~Driver() {
  End();
  EXPECT_EQ(TakeLog(), "");
}

void Driver::Start() {
  Device::SetProfile(options_.device);
  Random::Rules().Seed(1);
  Random::Effects().Seed(1);
  Application::Start({.window = false,
                      .picture = options_.picture,
                      .dataFolder = folder_.path / "data",
                      .contentFolder = options_.contentFolder,
                      .firstScene = options_.firstScene});
}

void Driver::End() {
  if (!Application::IsRunning()) return;
  Application::End();
  EXPECT_EQ(LiveObjects(), std::vector<std::string>()) << "are alive after the end";
}

void Driver::Frames(int count, double step) {
  for (int i = 0; i < count; ++i) {
    clock.Advance(step);
    FrameLoop::RunFrame();
  }
}

void Driver::Seconds(double seconds, double step) { Frames(int(std::ceil(seconds / step)), step); }

void Driver::WaitUntil(const std::function<bool()>& condition, std::string_view what, double limit,
                       Caller at) {
  for (double end = Time::Real() + limit; !condition(); Frames(1)) {
    if (Time::Real() < end) continue;
    throw Error(std::string(at.file) + ":" + std::to_string(at.line) + ": waited in vain until " +
                std::string(what));
  }
}

SceneObject& Driver::Find(std::string_view nameOrPath) {
  if (Ref<SceneObject> found = Scene::FindObject(nameOrPath)) return *found;
  throw KeyError("there is no active " + std::string(nameOrPath));
}

void Driver::Tap(Vec2 place) { Drag(place, place, 0); }

void Driver::Drag(Vec2 from, Vec2 to, double seconds) {
  Input::Press(from);
  Frames(1);
  for (double start = Time::Real(); Time::Real() < start + seconds;) {
    Input::Move(glm::mix(from, to, float((Time::Real() - start) / seconds)));
    Frames(1);
  }
  Input::Move(to);
  Input::Release();
  Frames(1);
}

void Driver::PressBack() {
  Input::PressKey(Key::Back);
  Frames(1);
}

void Driver::Picture(const std::string& name) {
  std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
  std::filesystem::create_directories(folder);
  Screenshot(folder / (name + ".png"));
}

std::string Driver::TakeLog() {
  std::lock_guard lock(log_.mutex);
  return std::exchange(log_.text, {});
}

void Driver::Listener::Write(const LogEntry& entry) {
  if (entry.level < from) return;
  std::lock_guard lock(mutex);
  text += entry.text + "\n";
}

}  // namespace engine
