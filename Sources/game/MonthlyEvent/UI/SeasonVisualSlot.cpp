/*
 * Puts one part of the season's skin, chosen by slot type, under this component, with an optional
 * fallback seen during loading. The skin is resolved from the event service at the start and again
 * when the current event changes, or handed in through LoadWithSkin.
 */
#include "Sources/game/MonthlyEvent/UI/SeasonVisualSlot.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(SeasonVisualSlot) {
  BASE(Component);
  FIELD(slotType);
  FIELD(loadOnStart);
  FIELD(updateOnMonthlyEventChanged);
  FIELD(fallBack);
}

const MonthlyEventSeasonSkin* MonthlyEventServiceExtensions::ResolveSeasonSkin(
    const engine::Ref<IMonthlyEventService>& service) {
  if (!service) return nullptr;
  std::vector<engine::Ref<MonthlyEvent>> seasons = service->PendingForClaimEvents();
  // The current event goes in front, so that it wins over seasons with unclaimed rewards.
  seasons.insert(seasons.begin(), service->CurrentEvent());
  for (const auto& event : seasons) {
    // Seasons of another type are passed over. The caller borrows the skin and doesn't own it.
    if (const auto season = engine::As<DefaultMonthlyEvent>(event)) return &season->SeasonSkin();
  }
  return nullptr;
}

void SeasonVisualSlot::OnStart() {
  if (loadOnStart) LoadCurrent();
  if (updateOnMonthlyEventChanged && The::MonthlyEventService()) {
    listens_.To<&SeasonVisualSlot::LoadCurrent>(The::MonthlyEventService()->OnCurrentEventChanged(), this);
  }
}
void SeasonVisualSlot::LoadCurrent() {
  LoadWithSkin(MonthlyEventServiceExtensions::ResolveSeasonSkin(The::MonthlyEventService()));
}

void SeasonVisualSlot::LoadWithSkin(const MonthlyEventSeasonSkin* skin) {
  // Leaves the picture that is already there, so a season's end doesn't empty the slot.
  if (!skin) return;
  _instance.Release();
  const MonthlyEventSeasonSkin::Template part = skin->GetPrefab(slotType);
  if (!part) return;
  if (fallBack) fallBack->SetActive(true);
  _instance = engine::Assets::Instantiate(part, &transform());
  HideFallBack(_instance).Forget();
}
// Takes its own handle, so that it waits for the load it was started for, even if _instance is
// replaced meanwhile. After a failed load the fallback stays.
engine::Task<> SeasonVisualSlot::HideFallBack(engine::Handle<engine::SceneObject> instance) {
  co_await instance.Ended();
  if (fallBack && instance.Result()) fallBack->SetActive(false);
}

void SeasonVisualSlot::Release() {
  _instance.Release();
  if (fallBack) fallBack->SetActive(true);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
