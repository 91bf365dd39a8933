/*
 * Ties the case chase settings to a daily window held to one weekday, and the event to its popup.
 * The config creates both the event and the state provider; triggering, ending and showing the
 * popup are left to LiveOpsEventWithPopup.
 */
#include "Sources/game/LiveOpsEvents/CaseChase/LiveOpsEventCaseChase.h"

#include "Sources/game/LiveOpsEvents/CaseChase/UI/UILiveOpsPopupCaseChaseBasic.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(CaseChaseData) {
  FIELD(enabled);
  FIELD(requiredLevel);
  FIELD(eventStartTime);
  FIELD(eventEndTime);
  FIELD(eventStartDay);
}
REFLECT(LiveOpsEventConfigCaseChase) {
  BASE(LiveOpsEventConfig);
  FIELD(data);
}

engine::Ref<LiveOpsEvent> LiveOpsEventConfigCaseChase::CreateEvent() const {
  return engine::New<LiveOpsEventCaseChase>();
}

engine::Ref<ILiveOpsEventsLenghtProvider> LiveOpsEventConfigCaseChase::CreateStateProvider() const {
  using Provider = DailyWindowActivationStateProvider;
  // The window takes its values here, so a later change of `data` doesn't reach a provider that
  // already exists. A set day makes it weekly: by default, Fridays from 0:15 to 23:45.
  return engine::New<Provider>(_playerProfile, Provider::Window{.enabled = data.enabled,
                                                                .requiredLevel = data.requiredLevel,
                                                                .day = data.eventStartDay,
                                                                .start = data.eventStartTime,
                                                                .end = data.eventEndTime});
}

const engine::TypeInfo& LiveOpsEventCaseChase::GetViewType() const {
  return engine::TypeOf<UILiveOpsPopupCaseChaseBasic>();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
