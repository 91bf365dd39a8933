// A running application, and a component that tells what happens to it.
#pragma once

#include "engine/scene/Scene.h"
#include "tests/engine/Running.h"

namespace engine {

/// "Car.create Car.enable", and so on.
inline std::string story;
// Takes the story and leaves it empty, so a check sees just what happened since the one before.
inline std::string Told() { return std::exchange(story, {}); }

struct Stage : Running {
  // The story belongs to the whole program, so a new test first drops the words of the last one.
  Stage() { story.clear(); }
};

class Teller : public Component {
 public:
  // These let a test act from inside a callback. They run after the word is told, so what they
  // cause comes later in the story.
  Action<> duringUpdate, duringEnable, duringDestroy;

 protected:
  void OnCreate() override { Tell("create"); }
  void OnEnable() override { Tell("enable"), duringEnable(); }
  void OnStart() override { Tell("start"); }
  void OnUpdate() override { Tell("update"), duringUpdate(); }
  void OnPhysicsStep() override { Tell("step"); }
  void OnLateUpdate() override { Tell("late"); }
  void OnDisable() override { Tell("disable"); }
  void OnDestroy() override { Tell("destroy"), duringDestroy(); }
  void OnApplicationPause(bool paused) override { Tell(paused ? "pause" : "resume"); }
  void OnApplicationQuit() override { Tell("quit"); }

 private:
  // The space goes before a word and not after it, so a story has none at its ends.
  void Tell(const char* what) { story += (story.empty() ? "" : " ") + Name() + "." + what; }
  REFLECTED(Teller);
};

}  // namespace engine
