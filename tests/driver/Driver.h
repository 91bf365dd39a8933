// Plays the game inside a test: moves its clock, touches its screen, looks at its objects.
//
//   Driver game({.firstScene = "MainScene"});
//   game.Press("Garage/Upgrade");
//   game.WaitUntil([&] { return game.Words("Garage/Level") == "LEVEL 2"; }, "the car has its level");
#pragma once

#include <functional>
#include <mutex>
#include <optional>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/host/Device.h"
#include "engine/host/Input.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {

/// The game runs from the constructor to the destructor, in a folder of its own. The test fails when an
/// object is alive after the end, or when an error was logged that the test didn't take.
class Driver {
 public:
  struct Options {
    std::string firstScene;  // empty: none
    bool picture = false;
    DeviceProfile device;
    std::string contentFolder;                    // empty: the game's
    std::string madeFolder = {};                  // empty: beside the test program
    LogLevel mustTakeFrom = LogLevel::Assertion;  // what is below may be logged without a word
  };
  explicit Driver(Options options);
  Driver() : Driver(Options()) {}
  ~Driver();

  /// Like a player who ends the game and starts it again later: what was saved is there.
  void End();
  void Start();
  /// The same for somebody whom the system throws out: preferences that weren't saved by now are lost.
  void Kill();

  void Frames(int count, double step = 0.02);
  void Seconds(double seconds, double step = 0.02);
  /// Frames until it holds. After that many seconds it throws which windows are open, and so ends the test.
  void WaitUntil(const std::function<bool()>& condition, std::string_view what, double limit = 10,
                 Caller at = {});

  /// An active object by its name or by a path that begins anywhere. Throws when there is none.
  SceneObject& Find(std::string_view nameOrPath);
  template <class T>
  Ref<T> Get(std::string_view nameOrPath) {
    Ref<T> found = Find(nameOrPath).Get<T>();
    if (!found) throw KeyError(std::string(nameOrPath) + " has no " + std::string(FullName<T>()));
    return found;
  }

  // In pixels of the game's screen, (0, 0) at the lower left. Each ends when the game has seen it.
  void Tap(Vec2 place);
  void Drag(Vec2 from, Vec2 to, double seconds = 0.2);
  void PressBack();

  /// Taps a control, or the first one below the object, as soon as a finger can: windows open slowly, and
  /// lists are scrolled to it. Throws what was in the way all that time.
  void Press(std::string_view nameOrPath, double limit = 10, Caller at = {});
  void Press(const Ref<SceneObject>& object, double limit = 10, Caller at = {});
  /// What keeps a finger from it now: "Canvas/Card lies over it". Empty: nothing.
  std::string Obstacle(const Ref<SceneObject>& object);
  /// Turns the wheel over the list that it stands in, which brings it to the middle as far as the ends allow.
  void ScrollTo(const Ref<SceneObject>& object);
  /// The words that are shown on an object and all below it, without tags and with a blank between texts.
  std::string Words(std::string_view nameOrPath);

  /// Keeps a picture of now to look at: pictures/NAME.png beside the test program. Only with `picture`.
  void Picture(const std::string& name);

  /// What was logged since the last call and has to be taken, a line an entry.
  std::string TakeLog();

 private:
  struct OwnClock : ManualClock {
    OwnClock() : ManualClock(DateTime(638'000'000'000'000'000, TimeKind::Utc)) { Time::SetClock(this); }
    ~OwnClock() override { Time::SetClock(nullptr); }
  };
  struct Listener : LogHandler {
    explicit Listener(LogLevel from) : from(from), before(SetLogHandler(this)) {}
    ~Listener() override { SetLogHandler(before); }
    void Write(const LogEntry& entry) override;

    LogLevel from;
    LogHandler* before;
    std::mutex mutex;
    std::string text;
  };

  Options options_;
  TemporaryFolder folder_;
  Listener log_;

 public:
  OwnClock clock;
};

}  // namespace engine
