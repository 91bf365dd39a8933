// The life of the application, from its start to its end.
#pragma once

#include <string>

#include "engine/core/Callback.h"

namespace engine {

class Application {
 public:
  struct Options {
    bool window = true;         // else off-screen
    bool picture = true;        // off-screen pictures need it too
    int pictureHeight = 960;    // of an off-screen one, in pixels
    std::string dataFolder;     // empty: the XDG folders
    std::string contentFolder;  // empty: beside the program, or the source tree's
    std::string madeFolder;     // what the build made; empty: beside the program
    std::string deviceProfile;  // a JSON file; empty: the built-in phone, as strong as this machine
    std::string firstScene;     // empty: none, as small tests like it
  };

  /// Everything up to the first scene, which comes to life in the first frame. Once at a time in a process.
  static void Start(const Options& options);
  /// Raises Quitting, ends all tasks and scenes, and empties the statics.
  static void End();
  static bool IsRunning();
  static bool IsMainThread();

  /// Frames until somebody quits; the exit code.
  static int Run();
  static void Quit(int exitCode = 0);
  static bool IsQuitting();

  /// As the system does it to a phone's application; components hear of it too.
  static void SetPaused(bool paused);
  static void SetFocused(bool focused);
  static bool IsPaused();
  static bool IsFocused();

  static Event<bool>& Paused();
  static Event<bool>& Focused();
  static Event<>& Quitting();

  /// The address that it was started with. Whoever loads that in LoadStage::FirstScene says when it is there.
  static const std::string& FirstScene();
  static void OnFirstSceneLoaded();
};

}  // namespace engine
