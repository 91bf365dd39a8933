/*
 * Examines the templates of the interface for mistakes that show only while playing: motions that
 * never tell their window they are over, windows that open by themselves in silence, and list
 * items without a size. CheckWindows looks at motions and sound on the root of a template, and at
 * lists on every object in it. What it finds is logged and nothing is changed.
 */
#include "Sources/game/UI/PrioritiesManager/PopupPriorityParameters.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/reflection/MemberPath.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "tools/checker/Checks.h"

using namespace engine;
using namespace Ortavia::Velodash;

/// A window waits for the event at the end of its clip.
static void CheckMotion(const std::string& address, const Animator& animator, const char* state,
                        const char* event) {
  // A missing state is reported, while a state without a clip passes.
  const AnimatorController::State* motion = animator.controller->states.TryGet(state);
  const std::string where = address + ": " + animator.controller->Address();
  if (!motion) {
    LogError(where + " has no state " + state);
  } else if (motion->clip) {
    const Clip& clip = *motion->clip;
    // An event set later than the end of the clip counts as missing. In a clip of 0.5 seconds, one
    // at 0.6 doesn't help.
    bool isThere = std::ranges::any_of(clip.events, [&](const Clip::Event& one) {
      return one.method == event && one.time <= clip.Length();
    });
    if (!isThere) LogError(Format("{0}: {1}: {2} doesn't call {3}", address, state, clip.Address(), event));
  }
}

static void CheckMotions(const std::string& address, SceneObject& object) {
  auto window = object.Get<UIAnimatedWindowBase>();
  // A window that is also a tweened popup is left out of this check.
  if (!window || object.Get<UITweenedPopupWindowBase>()) return;
  // The animator named in the window's field goes before one on the same object.
  auto animator = Get<Ref<Animator>>(*window, "animatorController");
  if (!animator) animator = object.Get<Animator>();
  if (!animator || !animator->controller) return;  // it comes and goes at once
  CheckMotion(address, *animator, "Showing", "ShowedCallback");
  CheckMotion(address, *animator, "Hiding", "HiddenCallback");
  if (!animator->unscaledTime) LogError(address + ": its motions stand still while the game is paused");
}

/// A child that asks for nothing, and has no size of its own, isn't seen in a list.
static void CheckList(const std::string& address, const ListLayout& list) {
  for (const Ref<SceneObject>& child : list.transform().Children()) {
    auto element = child->Get<LayoutElement>();
    // These children don't need a size: they are switched off, or ask to be left out of the
    // layout.
    if (!child->ActiveSelf() || (element && element->ignoreLayout)) continue;
    if (child->Get<Text>() || !child->GetInChildren<Graphic>(true)) continue;  // it grows with its words
    // Axis 0 is the width and 1 the height. A list that expands along an axis shares out its room,
    // so there a child may ask for nothing.
    for (int axis : {0, 1}) {
      SizeWish wish = list.WishOfItem(static_cast<RectTransform&>(child->transform()), axis);
      bool isShared = axis == 0 ? list.expandWidth : list.expandHeight;
      if (!isShared && wish.preferred <= 0 && wish.flexible <= 0)
        LogError(Format("{0}: {1} has no {2} in its list: see LayoutElement", address, child->Path(),
                        axis == 0 ? "width" : "height"));
    }
  }
}

/// Nobody has clicked for what comes by itself.
static void CheckSound(const std::string& address, SceneObject& root) {
  const auto window = root.Get<UIWindowBase>();
  const auto views = Assets::Get<PopupPriorityParameters>("Parameters/PopupPriorityParameters");
  if (!window || !views || window->soundOnShowing.IsValid()) return;
  // The window's own class is needed here, not UIWindowBase: its name finds the entry among the
  // priorities, and its fields tell whether there is a showHideSound to look at. A window without
  // an entry isn't checked.
  const TypeInfo& type = TypeOf(*window);
  if (!views->GetViewPriorityConfig(std::string(type.name))) return;
  // Some screens have one for both ways.
  if (type.Field("showHideSound") && Get<Sound::SoundItemID>(*window, "showHideSound").IsValid()) return;
  LogError(address + " comes by itself, and without a sound: see soundOnShowing");
}

void CheckWindows() {
  ForEachTemplate([](const std::string& address, SceneObject& root) {
    CheckMotions(address, root);
    CheckSound(address, root);
    ForEachObject(root, [&](SceneObject& object) {
      if (auto list = object.Get<ListLayout>()) CheckList(address, *list);
    });
  });
}
