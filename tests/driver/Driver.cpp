/*
 * Runs the application inside a test and plays it through its clock and its input. Whatever waits
 * here does so by running frames, which move the test's own clock, so limits count the game's
 * seconds and not those of the wall. A press by name waits for the object, then until no obstacle
 * is left, scrolling meanwhile, and ends as a tap. Waits that fail throw the caller's file and
 * line. Log entries gather in a listener until the test takes them.
 */
#include "tests/driver/Driver.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/core/Random.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/render/Screenshot.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace engine {

// The listener needs options_, which is declared and so built before it. Listener and clock are
// both in place when Start runs, since members come before the body.
Driver::Driver(Options options) : options_(std::move(options)), log_(options_.mustTakeFrom) { Start(); }

// Ends first, so that errors logged while the game shuts down are found too.
Driver::~Driver() {
  End();
  EXPECT_EQ(TakeLog(), "");
}

void Driver::Start() {
  Device::SetProfile(options_.device);
  // Every launch seeds both anew, also one after End, so each run draws the same numbers.
  Random::Rules().Seed(1);
  Random::Effects().Seed(1);
  // What every launch tells is no test's business.
  const LogLevel from = std::exchange(log_.from, std::max(log_.from, LogLevel::Assertion));
  Application::Start({.window = false,
                      .picture = options_.picture,
                      .dataFolder = folder_.path / "data",
                      .contentFolder = options_.contentFolder,
                      .madeFolder = options_.madeFolder,
                      .firstScene = options_.firstScene});
  log_.from = from;
}

// Does nothing when the game isn't running, so a test may call it and the destructor may call it
// again.
void Driver::End() {
  if (!Application::IsRunning()) return;
  Application::End();
  EXPECT_EQ(LiveObjects(), std::vector<std::string>()) << "are alive after the end";
}

// Notes the preference files byte by byte, ends the game in the ordinary way, then puts the old
// bytes back, which undoes what the end itself saved. Other files keep what the end wrote. Start
// has to follow before the game can be played on.
void Driver::Kill() {
  namespace fs = std::filesystem;
  const fs::path data = folder_.path / "data";
  auto saved = [&data] {  // the database, and what it has in hand
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(data)) {
      if (entry.path().filename().string().starts_with("preferences.db")) files.push_back(entry.path());
    }
    return files;
  };
  std::map<fs::path, std::string> written;
  for (const fs::path& file : saved()) written[file] = Files::Read(file);
  End();
  // Listed again, since the end may have made files that weren't there before; those must not
  // stay.
  for (const fs::path& file : saved()) fs::remove(file);
  for (const auto& [file, bytes] : written) Files::Write(file, bytes);
}

void Driver::Frames(int count, double step) {
  for (int i = 0; i < count; ++i) {
    // The clock moves first, so the frame already sees the new time.
    clock.Advance(step);
    FrameLoop::RunFrame();
  }
}

// Rounds up: 0.05 seconds in steps of 0.02 are 2.5 frames and become 3, so at least the time asked
// for passes.
void Driver::Seconds(double seconds, double step) { Frames(int(std::ceil(seconds / step)), step); }

[[noreturn]] static void Fail(const Caller& at, const std::string& what) {
  throw Error(std::string(at.file) + ":" + std::to_string(at.line) + ": " + what);
}

/// From back to front. A window brings the Raycaster that lets fingers reach it.
static std::string OpenWindows() {
  std::string names;
  for (const Ref<Raycaster>& window : Scene::FindAll<Raycaster>())
    names += " " + window->sceneObject().Name();
  return names.empty() ? " no window" : names;
}

void Driver::WaitUntil(const std::function<bool()>& condition, std::string_view what, double limit,
                       Caller at) {
  // The condition comes before the time, so one that holds at once costs no frame, and one that
  // comes true in the last frame still counts.
  for (double end = Time::Real() + limit; !condition(); Frames(1)) {
    if (Time::Real() >= end)
      Fail(at, "waited in vain until " + std::string(what) + "; open:" + OpenWindows());
  }
}

SceneObject& Driver::Find(std::string_view nameOrPath) {
  if (Ref<SceneObject> found = Scene::FindObject(nameOrPath)) return *found;
  throw KeyError("there is no active " + std::string(nameOrPath));
}

// With 0 seconds the loop in Drag is never entered, so nothing is divided by zero. Two frames run:
// one with the finger down, one after it is lifted.
void Driver::Tap(Vec2 place) { Drag(place, place, 0); }

void Driver::Drag(Vec2 from, Vec2 to, double seconds) {
  Input::Press(from);
  Frames(1);
  for (double start = Time::Real(); Time::Real() < start + seconds;) {
    Input::Move(glm::mix(from, to, float((Time::Real() - start) / seconds)));
    Frames(1);
  }
  // The loop stops short of the whole way, so this step brings the finger exactly to its goal
  // before it is lifted.
  Input::Move(to);
  Input::Release();
  Frames(1);
}

void Driver::PressBack() {
  Input::PressKey(Key::Back);
  Frames(1);
}

static Ref<SceneObject> ControlOf(const Ref<SceneObject>& object) {
  auto control = As<Component>(object->GetInChildren<IPointerClick>());
  return control ? &control->sceneObject() : nullptr;
}

static Vec2 MiddleOf(const SceneObject& object) {
  // Holds only for objects with a RectTransform, as the cast isn't checked.
  auto& rect = static_cast<const RectTransform&>(object.transform());
  return rect.PointToWorld(Vec3(rect.Rect().Center(), 0));
}

std::string Driver::Obstacle(const Ref<SceneObject>& object) {
  if (!object || !object->ActiveInTree()) return "it isn't there";
  Ref<SceneObject> control = ControlOf(object);
  if (!control) return "nothing there can be pressed";
  Ref<SceneObject> touched = Canvas::Topmost(MiddleOf(*control)).object;
  if (!touched) return "no touch gets there";
  // A touch often lands on a part of the control, such as its label, so the nearest clickable
  // parent is what counts.
  auto clicked = As<Component>(touched->GetInParents<IPointerClick>());
  if (!clicked || &clicked->sceneObject() != &*control) return touched->Path() + " lies over it";
  // A clickable object without a Control has no switch and counts as free.
  auto own = control->Get<Control>();
  return own && !own->IsInteractable() ? "it is switched off" : "";
}

void Driver::Press(const Ref<SceneObject>& object, double limit, Caller at) {
  const std::string name = object->Path();
  std::string obstacle;
  // The obstacle is asked for anew in each round, since a window may still be moving. The object
  // must not be null at the start, for its path is read above.
  for (double end = Time::Real() + limit; !(obstacle = Obstacle(object)).empty(); Frames(1)) {
    if (Time::Real() >= end) Fail(at, name + " can't be pressed: " + obstacle);
    if (object && object->ActiveInTree()) ScrollTo(object);
  }
  Tap(MiddleOf(*ControlOf(object)));
}

void Driver::Press(std::string_view nameOrPath, double limit, Caller at) {
  // This wait and the press after it each have the whole limit, so together they may take twice as
  // long.
  WaitUntil([&] { return bool(Scene::FindObject(nameOrPath)); }, std::string(nameOrPath) + " is there", limit,
            at);
  Press(&Find(nameOrPath), limit, at);
}

void Driver::ScrollTo(const Ref<SceneObject>& object) {
  auto list = object->GetInParents<ScrollView>();
  if (!list) return;
  const RectTransform& view = list->viewport ? *list->viewport : list->rect();
  // The wheel turns what lies under the pointer, so that goes over the list first.
  Input::Move(MiddleOf(view.sceneObject()));
  const Vec2 way = Vec2(view.PointToLocal(Vec3(MiddleOf(*object), 0))) - view.Rect().Center();
  // An object 300 units below the middle of an upright list gives way.y = -300, and so a negative
  // turn of 300 / unitsPerNotch notches.
  Input::Turn((list->vertical ? way.y : -way.x) / ScrollView::unitsPerNotch);
  Frames(1);
}

std::string Driver::Words(std::string_view nameOrPath) {
  std::string words;
  for (const Ref<Text>& text : Find(nameOrPath).GetAllInChildren<Text>()) {
    if (!text->IsActiveAndEnabled() || text->text.empty()) continue;
    if (!words.empty()) words += ' ';
    words += text->PlainText();
  }
  return words;
}

void Driver::Picture(const std::string& name) {
  // The link leads to the running program, which is how Linux tells it, so the working directory
  // doesn't matter.
  std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
  std::filesystem::create_directories(folder);
  Screenshot(folder / (name + ".png"));
}

std::string Driver::TakeLog() {
  // Entries may come from other threads, so text is read and emptied under one lock.
  std::lock_guard lock(log_.mutex);
  return std::exchange(log_.text, {});
}

void Driver::Listener::Write(const LogEntry& entry) {
  if (entry.level < from) return;
  std::lock_guard lock(mutex);
  text += entry.text + "\n";
}

}  // namespace engine
