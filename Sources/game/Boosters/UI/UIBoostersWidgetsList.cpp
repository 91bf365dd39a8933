/*
 * Keeps a widget on screen for each booster that works on the player's car and has a slot. The
 * first start of a type begins to load its widget, and later starts use the same one. The events
 * only set isWorking, and Refresh carries it over to the widget if that exists already. Make calls
 * Refresh once loading is done, so an end that came in the meantime is not lost.
 */
#include "Sources/game/Boosters/UI/UIBoostersWidgetsList.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UIBoosterWidget) { BASE(Component); }
REFLECT(UIBoostersWidgetsList::Slot) {
  FIELD(BoosterType);
  FIELD(WidgetAssetReference);
}
REFLECT(UIBoostersWidgetsList) {
  BASE(Component);
  FIELD(content);
  FIELD(_slots);
}

void UIBoosterWidget::Show() { sceneObject().SetActive(true); }
void UIBoosterWidget::Hide() { sceneObject().SetActive(false); }

using List = UIBoostersWidgetsList;

void List::OnEnable() {
  RaceEvents& events = *The::RaceEvents();
  listens_.To<&List::OnPlayerBoosterActivated>(events.PlayerBoosterActivated, this);
  listens_.To<&List::OnPlayerBoosterEffectEnded>(events.PlayerBoosterEffectEnded, this);
  // The one that a race begins with works before its screen is there.
  Ref<PlayerCarActor> car = The::PlayerCar();
  if (car && car->IsShieldActive()) OnPlayerBoosterActivated(EBoosterType::Shield);
}
void List::OnDisable() {
  listens_.Clear();
  // Nobody will tell of the ends of those that still work.
  for (auto& [type, widget] : _widgets) {
    // The widgets are hidden but their handles kept, so that the next OnEnable need not load them
    // again.
    widget.isWorking = false;
    Refresh(widget);
  }
}
void List::OnDestroy() {
  for (auto& [type, widget] : _widgets) widget.handle.Release();
  // The empty map is also the sign by which a Make that still waits knows that the list has ended.
  _widgets.clear();
}

void List::OnPlayerBoosterActivated(EBoosterType type) {
  auto slot = std::ranges::find(_slots, type, &Slot::BoosterType);
  // A type without a slot is simply not shown. A slot without an asset, in contrast, is worth a
  // warning.
  if (slot == _slots.end()) return;
  if (!slot->WidgetAssetReference) {
    The::MiscLogger()->Warning(
        Format("Widget asset reference for booster type {0} is not valid.", NameOf(type)));
    return;
  }
  Widget& widget = _widgets[type];
  widget.isWorking = true;
  // The handle is valid from the moment loading begins, so a second start during loading does not
  // make a second widget.
  if (widget.handle.IsValid()) return Refresh(widget);
  // Stored in the map before Make runs, because Refresh looks for the result there.
  widget.handle = Assets::Instantiate(slot->WidgetAssetReference, &*content);
  Make(type, widget.handle).Forget();
}
void List::OnPlayerBoosterEffectEnded(EBoosterType type) {
  auto widget = _widgets.find(type);
  if (widget == _widgets.end()) return;
  widget->second.isWorking = false;
  Refresh(widget->second);
}

Task<> List::Make(EBoosterType type, Handle<SceneObject> handle) {
  co_await handle.Ended();
  // Looked up anew after the wait, since the entry may be gone by now. If the booster started and
  // ended during loading, isWorking is false and the new widget is hidden right away.
  auto widget = _widgets.find(type);
  if (widget == _widgets.end()) co_return;  // the list has ended
  if (handle.Result()) {
    Refresh(widget->second);
    co_return;
  }
  The::MiscLogger()->Error(Format("Failed to instantiate widget for booster type {0}: {1}", NameOf(type),
                                  engine::Describe(handle.Error())));
  // An empty handle lets the next start of this booster try again.
  widget->second.handle = {};
}

void List::Refresh(const Widget& widget) {
  // There is no result while the widget loads, and then this does nothing.
  Ref<SceneObject> made = widget.handle.IsValid() ? widget.handle.Result() : nullptr;
  Ref<UIBoosterWidget> view = made ? made->Get<UIBoosterWidget>() : nullptr;
  if (view) widget.isWorking ? view->Show() : view->Hide();
}

}  // namespace Ortavia::Velodash
