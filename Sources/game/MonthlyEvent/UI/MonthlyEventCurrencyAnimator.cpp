/*
 * Plays the currency animation with an icon from the current season's skin. Reload runs at the
 * start and when the season or its content changes, dropping the old icon and loading the one for
 * slotType into _template. PlayCurrency waits for that load before the base class plays; Spawn and
 * Return lend copies and take them back through _pool.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventCurrencyAnimator.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/UI/SeasonVisualSlot.h"
#include "Sources/game/Services/The.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventCurrencyAnimator) {
  BASE(CurrencyAnimatorBase);
  FIELD(slotType);
  FIELD(spawnScale);
}

using Animator = MonthlyEventCurrencyAnimator;

// ---- The icon of the season ----

void Animator::OnStart() {
  if (const auto& service = The::MonthlyEventService()) {
    listens_.To<&Animator::Reload>(service->OnCurrentEventContentReady(), this);
    listens_.To<&Animator::Reload>(service->OnCurrentEventChanged(), this);
  }
  Reload();
}

void Animator::Reload() {
  // Comes before the look at the new skin, so without a season or an icon nothing of the old one
  // stays.
  ReleaseTemplate();
  const auto* skin = MonthlyEventServiceExtensions::ResolveSeasonSkin(The::MonthlyEventService());
  const MonthlyEventSeasonSkin::Template icon =
      skin ? skin->GetPrefab(slotType) : MonthlyEventSeasonSkin::Template();
  if (!icon) return;
  _handle = engine::Assets::Load(icon);
  Load(_handle).Forget();
}

// Takes its own handle, since Reload can release or replace _handle during the wait.
engine::Task<> Animator::Load(engine::Handle<engine::SceneObject> handle) {
  try {
    const Ref<engine::SceneObject> loaded = co_await handle;
    if (handle.IsValid()) _template = loaded;  // else another season has come
  } catch (const std::exception& error) {
    The::MiscLogger()->Error(engine::Format("[MonthlyEventCurrencyAnimator] Failed to load {0}: {1}",
                                            engine::NameOf(slotType), error.what()));
  }
}

void Animator::ReleaseTemplate() {
  // The exchange empties the pool first, so the loop walks a list that nothing else can change.
  for (const auto& icon : std::exchange(_pool, {})) {
    if (icon) Destroy(&icon->sceneObject());
  }
  _template = nullptr;
  _handle.Release();
}

// ---- Its copies ----

void Animator::PlayCurrency(int count, const engine::Action<>& onDelivered) {
  PlayWhenLoaded(count, onDelivered).Forget();
}
// Takes the callback by value, because the coroutine can go on after its caller has returned.
engine::Task<> Animator::PlayWhenLoaded(int count, engine::Action<> onDelivered) {
  // Only the end of the load matters here; its error is caught in Load, and _template tells
  // whether an icon came.
  if (!_template && _handle.IsValid()) co_await _handle.Ended();
  if (_template) {
    CurrencyAnimatorBase::PlayCurrency(count, onDelivered);
  } else {
    // Called even with nothing to show, so a caller that waits for delivery can go on.
    onDelivered();
    The::MiscLogger()->Error("[MonthlyEventCurrencyAnimator] PlayCurrency failed: Icon not loaded");
  }
}

Ref<engine::RectTransform> Animator::Spawn() {
  if (!_template) return nullptr;
  Ref<engine::RectTransform> icon;
  // Unset entries are thrown away on the way: from {unset, unset, A} the third turn takes A. If
  // none is left, a new copy is made.
  while (!icon && !_pool.empty()) {  // some have ended with their window
    icon = _pool.front();
    _pool.pop_front();
  }
  if (!icon) icon = engine::Instantiate(_template, &Area())->Get<engine::RectTransform>();
  if (!icon) return nullptr;
  icon->sceneObject().SetActive(true);
  // Set for reused icons too, since Return only switches them off.
  icon->SetLocalScale(engine::Vec3(spawnScale));
  return icon;
}
void Animator::Return(const Ref<engine::RectTransform>& icon) {
  if (!icon) return;
  // The pool was already emptied in OnDestroy, so an icon that comes back later is destroyed at
  // once.
  if (Destroyed()) return Destroy(&icon->sceneObject());
  icon->sceneObject().SetActive(false);
  _pool.push_back(icon);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
