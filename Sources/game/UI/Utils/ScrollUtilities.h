// Brings an item of a list to the middle of the view, as far as the list's ends allow.
#pragma once

#include "engine/tasks/Routine.h"
#include "engine/ui/ScrollView.h"

namespace Ortavia::UI {

struct ScrollUtilities {
  /// Also right after the list was filled.
  static void ScrollToElementByYInstant(engine::ScrollView& scrollRect, const engine::RectTransform& item);
  /// Glides there and calls back once. The runner carries it; if that is inactive, it jumps at once.
  static engine::Routine ScrollToElementByYCoroutine(const engine::Ref<engine::Component>& runner,
                                                     const engine::Ref<engine::ScrollView>& scrollRect,
                                                     const engine::Ref<engine::RectTransform>& item,
                                                     float duration, engine::Action<> onFinish = {});
  static engine::Routine ScrollToElementByXCoroutine(const engine::Ref<engine::Component>& runner,
                                                     const engine::Ref<engine::ScrollView>& scroll,
                                                     const engine::Ref<engine::RectTransform>& item,
                                                     float duration, engine::Action<> onFinish = {});
};

}  // namespace Ortavia::UI
