/*
 * Scrolls along one axis until an item is centred, at once or over several frames. Both coroutines
 * share Glide and differ in the axis index, 0 for x and 1 for y. Distances are measured only after
 * the list is laid out: Glide waits a frame for that, the instant jump forces it.
 */
#include "Sources/game/UI/Utils/ScrollUtilities.h"

#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace Ortavia::UI {

static Routine Glide(Ref<Component> runner, Ref<ScrollView> scroll, Ref<RectTransform> item, int axis,
                     float duration, Action<> onFinish) {
  co_await NextFrame();  // a list that was just filled is arranged by then
  for (float elapsed = 0; scroll && item; co_await NextFrame()) {
    elapsed += Time::UnscaledStep();
    // Measured afresh each frame, and a growing share of what is left is taken. With a duration of
    // 1 and steps of 0.25, a way of 100 shrinks to 75, 37.5, 9.375 and 0. A duration of 0 gives
    // share 1 at once, without dividing.
    const float left = scroll->WayToCenter(*item)[axis];
    const float share = elapsed < duration ? elapsed / duration : 1;
    Vec2 way(0);
    way[axis] = left * share;
    scroll->Jump(way);
    if (share == 1 || std::abs(left) < 0.01f) break;
  }
  // Reached also when the list or the item vanished midway.
  onFinish();
}

void ScrollUtilities::ScrollToElementByYInstant(ScrollView& scrollRect, const RectTransform& item) {
  Layout::RebuildNow(scrollRect.transform());
  scrollRect.Jump({0, scrollRect.WayToCenter(item).y});
}
Routine ScrollUtilities::ScrollToElementByYCoroutine(const Ref<Component>& runner,
                                                     const Ref<ScrollView>& scrollRect,
                                                     const Ref<RectTransform>& item, float duration,
                                                     Action<> onFinish) {
  if (runner->sceneObject().ActiveInTree()) {
    return Glide(runner, scrollRect, item, 1, duration, std::move(onFinish));
  }
  ScrollToElementByYInstant(*scrollRect, *item);
  onFinish();
  return {};
}
Routine ScrollUtilities::ScrollToElementByXCoroutine(const Ref<Component>& runner,
                                                     const Ref<ScrollView>& scroll,
                                                     const Ref<RectTransform>& item, float duration,
                                                     Action<> onFinish) {
  return Glide(runner, scroll, item, 0, duration, std::move(onFinish));
}

}  // namespace Ortavia::UI
