/*
 * Shows a widget for each race counter that has changed and has a slot. A change of a counter
 * looks up its slot, loads the widget the first time and refreshes it from then on. The handles in
 * widgets_ last from then until the list is disabled, after which the next change loads anew.
 */
#include "Sources/game/LiveOpsEvents/UI/UICountersWidgetsList.h"

#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/assets/Assets.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UICounterWidget) { BASE(Component); }
REFLECT(UICountersWidgetsList::Slot) {
  FIELD(counterId);
  FIELD(widgetAssetReference);
}
REFLECT(UICountersWidgetsList) {
  BASE(Component);
  FIELD(slots);
}

bool UICounterWidget::IsShown() const { return sceneObject().ActiveSelf(); }
void UICounterWidget::Show() { sceneObject().SetActive(true); }
void UICounterWidget::Hide() { sceneObject().SetActive(false); }

using List = UICountersWidgetsList;

void List::OnEnable() {
  listens_.To<&List::OnPlayerCounterChanged>(The::RaceEvents()->PlayerCounterChanged, this);
}
void List::OnDisable() {
  listens_.Clear();
  for (auto& [id, handle] : widgets_) handle.Release();
  widgets_.clear();
}

void List::OnPlayerCounterChanged(const std::string& counterId) {
  auto slot = std::ranges::find(slots, counterId, &Slot::counterId);
  // Counters without a slot are ignored, so others may announce theirs freely.
  if (slot == slots.end()) return;
  Handle<SceneObject>& handle = widgets_[counterId];
  if (handle.IsValid()) return Refresh(handle);
  if (!slot->widgetAssetReference) {
    LogError("Widget asset reference for counter ID " + counterId + " is not valid.");
    slots.erase(slot);  // once is enough
    return;
  }
  // Stored before the loading ends, so that further changes find a valid handle and don't make a
  // second widget.
  handle = Assets::Instantiate(slot->widgetAssetReference, &transform());
  Load(counterId, handle).Forget();
}

Task<> List::Load(std::string counterId, Handle<SceneObject> handle) {
  co_await handle.Ended();
  if (std::exception_ptr error = handle.Error()) {
    widgets_.erase(counterId);  // the next change tries again
    std::rethrow_exception(error);
  }
  // Changes during the loading showed nothing; this one refresh makes up for them, since a widget
  // reads the current count. Three boxes caught meanwhile show as 3.
  Refresh(handle);
}

void List::Refresh(const Handle<SceneObject>& handle) {
  Ref<SceneObject> made = handle.Result();  // unset while it loads, and when the list has gone
  Ref<UICounterWidget> widget = made ? made->Get<UICounterWidget>() : nullptr;
  if (!widget) return;
  if (!widget->IsShown()) widget->Show();
  widget->UpdateCounter();
}

}  // namespace Ortavia::Velodash
