/*
 * Ends scene objects, components and scenes in steps: switch off, call OnDestroy, mark as
 * destroyed and detach. What ended is held in a list until the end of the frame, so code that
 * still runs on it doesn't lose its memory. Delayed requests wait in a second list, which EndDue
 * empties of what is due before it lets go of the ended ones. EndDue runs in the destruction phase
 * of the frame loop, and EndAll when the loop ends.
 */
#include "engine/scene/Destruction.h"

#include <algorithm>

#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/scene/Callbacks.h"

namespace engine {

namespace {

struct Due {
  Ref<Object> what;
  double time;
};
Static<std::vector<Due>> waiting;

/// What has ended, until the frame does: one of its own callbacks may still be running.
Static<std::vector<Ref<Object>>> gone;

}  // namespace

/// Content links components in circles, as a window and its button. Nobody else would part them.
static void LetGoOfGone(const Object& component) {
  // Two components that refer to each other would keep each other's count above zero. Only
  // references to destroyed objects are cleared, so links to living ones stay.
  ForEachReference(PlaceOf(component), [](Place reference) {
    Object* other = reference.type->reference->get(reference.address);
    if (other && other->Destroyed()) SetReference(reference, nullptr);
  });
}

void Destruction::Unlink(const SceneObject& root) {
  for (const Ref<Component>& component : root.Components()) {
    ForEachReference(PlaceOf(*component), [](Place reference) { SetReference(reference, nullptr); });
  }
  for (const Ref<SceneObject>& child : root.transform().Children()) Unlink(*child);
}

void Destruction::CallOnDestroy(Component& component) {
  // The flag is taken back before the call, so OnDestroy comes once at most, and not at all for a
  // component whose OnCreate never ran.
  if (!std::exchange(component.created_, false)) return;
  Callbacks::Call<&Component::OnDestroy>(component);
}

void Destruction::CallOnDestroy(SceneObject& object) {
  Steady(object.components_).ForEach([](Component& component) { CallOnDestroy(component); });
  Steady(object.transform_->children_).ForEach([](SceneObject& child) { CallOnDestroy(child); });
}

void Destruction::LetGo(Component& component) {
  component.sceneObject_ = nullptr;
  // From here on a Ref to the component tests as unset, which is how the lists are swept
  // afterwards.
  component.identity().destroyed = true;
  component.life_.Cancel();
  gone->push_back(&component);
}

void Destruction::LetGo(SceneObject& object) {
  // The loops come before the clearing: each part is put into the list of ended ones first, so
  // emptying the object's own lists frees nothing yet.
  for (const Ref<Component>& component : object.components_) LetGo(*component);
  for (const Ref<SceneObject>& child : object.transform_->children_) LetGo(*child);
  object.components_.clear();
  object.transform_->children_.clear();
  object.transform_->parent_ = nullptr;
  object.scene_ = nullptr;
  object.identity().destroyed = true;
  gone->push_back(&object);
}

// Works in whole passes over the group: all are switched off, then all get OnDestroy, and only
// then is the first one detached. An object's callback can therefore still use another one of the
// same group.
void Destruction::End(const std::vector<Ref<SceneObject>>& objects) {
  std::vector<Ref<SceneObject>> ending;
  for (const Ref<SceneObject>& object : objects) {
    if (!object || object->ending_) continue;  // twice, or from inside its own end
    object->ending_ = true;
    object->UpdateActivity();
    ending.push_back(object);
  }
  for (const Ref<SceneObject>& object : ending) CallOnDestroy(*object);

  std::vector<std::vector<Ref<SceneObject>>*> lists;
  for (const Ref<SceneObject>& object : ending) {
    if (!object) continue;  // ended with its parent
    // Has to be asked before LetGo, which clears the parent. The list is swept once at the end
    // rather than for each object, so ending many siblings doesn't search it again and again.
    auto* siblings = object->transform_->Siblings();
    if (siblings && (lists.empty() || lists.back() != siblings)) lists.push_back(siblings);
    LetGo(*object);
  }
  // The test above only catches repeats in a row. With objects from lists A, B, A all three are
  // noted, and sorting brings the two A together for unique.
  std::ranges::sort(lists);
  lists.erase(std::unique(lists.begin(), lists.end()), lists.end());
  for (auto* list : lists) std::erase_if(*list, [](const Ref<SceneObject>& object) { return !object; });
}

void Destruction::End(Component& component) {
  if (component.Destroyed()) return;
  SceneObject& object = component.sceneObject();
  if (&component == &*object.transform_) throw ArgumentError(object.Path() + " can't lose its transform");
  // Switching off comes first, so OnDisable runs before OnDestroy, and both still find the scene
  // object.
  component.SetEnabled(false);
  component.routines_.Close();
  CallOnDestroy(component);
  if (component.Destroyed()) return;  // by its own callback
  LetGo(component);
  std::erase_if(object.components_, [](const Ref<Component>& other) { return !other; });
}

void Destruction::End(Scene& scene) {
  constexpr int patience = 100;  // with objects that are made when others end
  // Goes over a copy, because ending the roots takes them out of the scene's own list. Callbacks
  // may add new roots, which the next round takes; the limit keeps this from going on forever.
  for (int round = 0; round < patience && !scene.roots_.empty(); ++round) End(std::vector(scene.roots_));
  if (!scene.Destroyed()) scene.Leave();
}

void Destruction::Later(const Ref<Object>& what, float afterSeconds) {
  // Asked for at game time 10 with 2.5 seconds, it is due at 12.5. Without a delay the time is 0,
  // which has already come by the next EndDue.
  if (what) waiting->push_back({what, afterSeconds > 0 ? Time::Game() + afterSeconds : 0});
}

bool Destruction::IsDue(const Object& what) {
  return std::ranges::any_of(*waiting,
                             [&](const Due& due) { return due.time <= Time::Game() && due.what == &what; });
}

void Destruction::EndDue() {
  while (true) {  // callbacks may destroy more
    std::vector<Ref<Object>> due;
    // What is due leaves the waiting list before any of it ends, since the callbacks may add to
    // that list. Scene objects are then gathered to end as one group, while components and scenes
    // end one by one.
    std::erase_if(*waiting, [&](const Due& one) {
      if (one.time > Time::Game()) return false;
      due.push_back(one.what);
      return true;
    });
    if (due.empty()) break;
    std::vector<Ref<SceneObject>> objects;
    for (const Ref<Object>& what : due) {
      if (auto object = As<SceneObject>(what)) {
        objects.push_back(object);
      } else if (auto component = As<Component>(what)) {
        End(*component);
      } else if (auto scene = As<Scene>(what)) {
        End(*scene);
      }
    }
    End(objects);
  }
  while (!gone->empty()) {  // what ends may end others
    // The list is swapped out first: freeing objects may put more into it, which the outer loop
    // then takes up.
    std::vector<Ref<Object>> ending = std::exchange(*gone, {});
    for (const Ref<Object>& object : ending) {
      if (dynamic_cast<Component*>(&*object)) LetGoOfGone(*object);
    }
  }
}

// Scenes end from the back of the loaded ones. Requests that still wait are dropped, and the last
// EndDue lets go of what has ended.
void Destruction::EndAll() {
  while (!Scene::Loaded().empty()) {
    Ref<Scene> last = Scene::Loaded().back();
    End(*last);
  }
  waiting->clear();
  EndDue();
}

struct Destruction::Hooks {
  // Both are registered when static variables are initialised, so nobody has to call a setup
  // function.
  inline static const bool hooked = FrameLoop::On(Phase::Destruction, &Destruction::EndDue) &&
                                    FrameLoop::OnEnd(&Destruction::EndAll, EndStage::Scenes);
};

void Destroy(const Ref<SceneObject>& object, float afterSeconds) { Destruction::Later(object, afterSeconds); }
void Destroy(const Ref<Component>& component, float afterSeconds) {
  Destruction::Later(component, afterSeconds);
}
void DestroyNow(const Ref<SceneObject>& object) { Destruction::End({object}); }
void DestroyNow(const Ref<Component>& component) {
  if (component) Destruction::End(*component);
}

}  // namespace engine
