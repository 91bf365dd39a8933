/*
 * Keeps components on one list per callback and runs the matching list in each phase of the frame.
 * A component that overrides OnStart first waits on the Start list alone; StartNew moves it on to
 * the others just before calling it. The physics, update and late update runs call StartNew first,
 * while pause, focus and quit don't. Places in a list are cleared out and sorted anew in Settle at
 * the start of a run, so joining and leaving in the middle of one shifts nobody.
 */
#include "engine/scene/Updates.h"

#include <algorithm>

#include "engine/core/Static.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/scene/Callbacks.h"
#include "engine/scene/OnlySeen.h"
#include "engine/scene/SmoothMotion.h"

namespace engine {

RunList::Entry* RunList::Find(uint64_t order) {
  auto place = std::ranges::lower_bound(entries_, order, {}, &Entry::order);
  return place != entries_.end() && place->order == order ? &*place : nullptr;
}

// Each call adds to size_, so a component has to leave before it joins again.
void RunList::Join(Component& component) {
  ++size_;
  Entry entry{component.order_, &component};
  if (entries_.empty() || entries_.back().order < entry.order) {
    entries_.push_back(entry);
  } else if (Entry* place = Find(entry.order)) {
    place->component = &component;
  } else {
    // Inserting it among the entries would shift the places under a loop that is running.
    late_.push_back(entry);
  }
}

// Leaving a list it isn't on changes nothing; Updates::Leave relies on that.
void RunList::Leave(Component& component) {
  Entry* place = Find(component.order_);
  if (place) {
    size_ -= std::exchange(place->component, nullptr) != nullptr;
  } else {
    size_ -= std::erase_if(late_, [&](const Entry& entry) { return entry.component == &component; });
  }
}

void RunList::Settle() {
  // With 10 components up to 36 places are kept; the 37th brings the clearing, unless late ones
  // bring it sooner.
  if (late_.empty() && entries_.size() <= 2 * size_ + 16) return;
  std::erase_if(entries_, [](const Entry& entry) { return !entry.component; });
  if (late_.empty()) return;
  std::ranges::sort(late_, {}, &Entry::order);
  merged_.resize(entries_.size() + late_.size());
  std::ranges::merge(entries_, late_, merged_.begin(), {}, &Entry::order, &Entry::order);
  entries_.swap(merged_);
  late_.clear();
}

// Indexed by List, so both must keep the same order.
const uint32_t Updates::bits_[] = {
    Callbacks::All::Bit<&Component::OnStart>(),
    Callbacks::All::Bit<&Component::OnPhysicsStep>(),
    Callbacks::All::Bit<&Component::OnUpdate>(),
    Callbacks::All::Bit<&Component::OnLateUpdate>(),
    Callbacks::All::Bit<&Component::OnApplicationPause>(),
    Callbacks::All::Bit<&Component::OnApplicationFocus>(),
    Callbacks::All::Bit<&Component::OnApplicationQuit>(),
};

void Updates::Join(Component& component) {
  if (!component.started_ && component.overrides_ & bits_[Start]) {
    lists_[Start].Join(component);
  } else {
    JoinUpdates(component);
  }
}

void Updates::JoinUpdates(Component& component) {
  component.started_ = true;
  // It counts as started even when it joins no list here, so a later Join won't put it on the
  // Start list again.
  if (OnlySeen::Rests(component)) return;
  for (int list = PhysicsStep; list < Count; ++list) {
    if (component.overrides_ & bits_[list]) lists_[list].Join(component);
  }
}

void Updates::Leave(Component& component) {
  for (int list = 0; list < Count; ++list) {
    if (component.overrides_ & bits_[list]) lists_[list].Leave(component);
  }
}

void Updates::StartNew() {
  while (!lists_[Start].Empty()) {  // one that starts may make others
    lists_[Start].Run([](Component& component) {
      // Leaving and joining come before the call: if OnStart switches the component off, Leave
      // must find it on its new lists.
      lists_[Start].Leave(component);
      JoinUpdates(component);
      Callbacks::Call<&Component::OnStart>(component);
    });
  }
}

template <auto method, class... Args>
void Updates::Run(List list, Args... args) {
  if (list <= LateUpdate) StartNew();
  lists_[list].Run([&](Component& component) { Callbacks::Call<method>(component, args...); });
}

struct Updates::Hooks : Object {
  void Paused(bool paused) { Run<&Component::OnApplicationPause>(Pause, paused); }
  void Focused(bool focused) { Run<&Component::OnApplicationFocus>(Focus, focused); }
  void Quitting() { Run<&Component::OnApplicationQuit>(Quit); }

  inline static Static<Ref<Hooks>> listener;
  static void Listen() {
    *listener = New<Hooks>();
    Application::Paused().Subscribe<&Hooks::Paused>(*listener);
    Application::Focused().Subscribe<&Hooks::Focused>(*listener);
    Application::Quitting().Subscribe<&Hooks::Quitting>(*listener);
  }
  inline static const bool hooked =
      FrameLoop::On(LoadStage::Registration, &Listen) &&
      FrameLoop::On(Phase::PhysicsStep,
                    [] {
                      // Comes before StartNew too, so no OnStart or OnPhysicsStep of this run
                      // precedes it.
                      SmoothMotion::ForAll(&SmoothMotion::BeginStep);
                      Run<&Component::OnPhysicsStep>(PhysicsStep);
                    }) &&
      FrameLoop::On(Phase::Update, [] { Run<&Component::OnUpdate>(Update); }) &&
      FrameLoop::On(Phase::LateUpdate, [] { Run<&Component::OnLateUpdate>(LateUpdate); });
};

}  // namespace engine
