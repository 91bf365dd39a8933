/*
 * Keeps lists of plain functions, one for each phase, load stage and end stage, and calls them in
 * the order they were hooked, or backwards at the end. RunFrame starts the clock's frame, lets the
 * window and the input catch up, then walks through the phases, with the physics phases repeated
 * for each step that Time still owes.
 */
#include "engine/host/FrameLoop.h"

#include <array>
#include <chrono>
#include <ranges>
#include <vector>

#include "engine/core/Log.h"
#include "engine/host/Input.h"
#include "engine/host/Time.h"
#include "engine/host/Window.h"

namespace engine {

namespace {

using Hooks = std::vector<void (*)()>;

template <class Key>
Hooks& HooksAt(Key key) {
  // Each enum has its own array, as the template is made once for each key type: Phase::Answers
  // and LoadStage::Registration are both 0 but share no list.
  static std::array<Hooks, 32> hooks;  // made by whichever static initialiser comes first
  return hooks.at(size_t(key));
}

template <class Key>
bool Hook(Key key, void (*run)()) {
  HooksAt(key).push_back(run);
  return true;
}

void RunGuarded(void (*run)()) {
  try {
    // A hook's error must not leave RunFrame early, or inFrame_ would stay true and every later
    // frame be refused.
    run();
  } catch (...) {
    LogException(std::current_exception());
  }
}

}  // namespace

bool FrameLoop::On(Phase phase, void (*run)()) { return Hook(phase, run); }
bool FrameLoop::On(LoadStage stage, void (*run)()) { return Hook(stage, run); }
bool FrameLoop::OnEnd(void (*run)(), EndStage stage) { return Hook(stage, run); }

void FrameLoop::Run(Phase phase) { std::ranges::for_each(HooksAt(phase), RunGuarded); }
void FrameLoop::Run(LoadStage stage) { std::ranges::for_each(HooksAt(stage), RunGuarded); }

void FrameLoop::RunEnd() {
  for (EndStage stage : {EndStage::Tasks, EndStage::Scenes, EndStage::Tasks, EndStage::Rooms}) {
    std::ranges::for_each(HooksAt(stage) | std::views::reverse, RunGuarded);
  }
}

void FrameLoop::RunFrame() {
  if (inFrame_) throw StateError("a frame runs inside another");
  inFrame_ = true;
  const auto start = std::chrono::steady_clock::now();

  // The order matters: the window's events go into the input's queue, and Input::BeginFrame then
  // empties it for this same frame.
  Time::BeginFrame();
  Window::ReadEvents();
  Input::BeginFrame();
  for (Phase phase : {Phase::Answers, Phase::Input, Phase::EarlyTasks}) Run(phase);
  // The call that answers false is needed too, as it turns Time::Step() back to the frame's step.
  while (Time::NextPhysicsStep()) {
    for (Phase phase : {Phase::PhysicsStep, Phase::Simulation, Phase::Contacts, Phase::PhysicsTasks})
      Run(phase);
  }
  for (Phase phase : {Phase::Update, Phase::UpdateTasks, Phase::Tweens, Phase::Animators, Phase::LateUpdate,
                      Phase::LateTasks, Phase::Destruction, Phase::Layout, Phase::EndTasks,
                      Phase::Destruction, Phase::Layout, Phase::Picture, Phase::Sound}) {
    Run(phase);
  }
  latestWork_ = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  Window::Present();
  inFrame_ = false;
}

}  // namespace engine
