// What happens in a frame, and in which order.
#pragma once

#include "engine/core/Callback.h"

namespace engine {

/// The phases of a frame, in their order. A room hangs its work on them, so the loop knows none of the rooms.
enum class Phase {
  Answers,  // queued log lines; answers of workers, the network and the SDKs
  Input,
  EarlyTasks,

  PhysicsStep,  // from here to PhysicsTasks once for each physics step that is due
  Simulation,
  Contacts,
  PhysicsTasks,

  Update,  // starts new components, then updates all
  UpdateTasks,
  Tweens,
  Animators,
  LateUpdate,
  LateTasks,

  Destruction,  // these two again after EndTasks
  Layout,
  EndTasks,

  Picture,
  Sound,

  Background,  // instead of a frame, ten times a second while a window is paused
};

/// The fixed points around the loading of the first scene, in their order. The main thread is known before
/// the first, and the log works.
enum class LoadStage {
  Registration,
  CodeLoaded,
  BeforeSplash,
  BeforeFirstScene,
  FirstScene,  // assets load it
  AfterFirstScene,
};

/// What ends with the application, in this order.
enum class EndStage {
  Tasks,  // again after the scenes, for what their ends began
  Scenes,
  Rooms,
};

class FrameLoop {
 public:
  /// From a static initialiser in the room's source:
  ///   const bool hooked = FrameLoop::On(Phase::Layout, [] { Layout::RunAll(); });
  static bool On(Phase phase, void (*run)());
  static bool On(LoadStage stage, void (*run)());
  /// Runs when the application ends, the latest hook of a stage first.
  static bool OnEnd(void (*run)(), EndStage stage = EndStage::Rooms);

  /// One frame. The clock says how much time has passed. An error out of a hook is logged and costs no other
  /// its turn.
  static void RunFrame();
  /// Seconds that the latest whole one worked, without waiting for the screen.
  static double LatestWork() { return latestWork_; }

 private:
  friend class Application;
  static void Run(Phase phase);
  static void Run(LoadStage stage);
  static void RunEnd();

  static inline bool inFrame_ = false;
  static inline double latestWork_ = 0;
};

}  // namespace engine
