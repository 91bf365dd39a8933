/*
 * Turns window and button events into ScreenShow and ButtonPressed analytics events. The
 * constructor hooks four handlers to the game's window events; a handler sends at once or drops
 * the event, and keeps nothing between calls. A window that shows goes through Describe, which
 * picks the parameters by the window's concrete class, while tabs, custom screens and buttons
 * build theirs on the spot. The previous screen's type is asked of the UI controller at the moment
 * of the event.
 */
#include "Sources/Analytics/Services/AnalyticScreenService.h"

#include "Sources/game/Boosters/UI/BoosterScreenUI.h"
#include "Sources/game/Leaderboards/UI/UIPlayerAccountScreen.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/SoftNotifications/UI/SoftNotificationRequestPopupUI.h"
#include "Sources/game/Store/UI/StoreScreenUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace Ortavia::Velodash;

namespace Ortavia::Analytics::Velodash {

AnalyticScreenService::AnalyticScreenService(engine::Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  WindowEvents& windows = *The::WindowEvents();
  listens_.To<&AnalyticScreenService::OnWindowShowing>(windows.UIWindowShowing, this);
  listens_.To<&AnalyticScreenService::OnTabSelected>(windows.UIWindowTabSelected, this);
  listens_.To<&AnalyticScreenService::OnCustomShowing>(windows.UIWindowShowingCustom, this);
  listens_.To<&AnalyticScreenService::OnButtonPressed>(windows.ButtonPressed, this);
}

// Empty when there is no UI controller or it gives no type, so callers can send the result as it
// is.
static std::string PreviousScreenType() {
  const engine::TypeInfo* type =
      The::UIController() ? The::UIController()->PreviousActiveScreenUIType() : nullptr;
  return type ? std::string(type->name) : "";
}

// Maps where the store is told to scroll to the counter named in the report. Missing parameters
// count as None, which falls to the default like the other positions not listed, so a null pointer
// is never read.
static const char* OpenedBy(const engine::Ref<StoreScreenBaseParameters>& parameters) {
  switch (parameters ? parameters->scrollToOffer : StorePanelScrollPosition::None) {
    case StorePanelScrollPosition::CurrencyOffer:
      return "ResCounterGold";
    case StorePanelScrollPosition::NitroOffer:
      return "ResCounterNitro";
    case StorePanelScrollPosition::ShieldOffer:
      return "ResCounterShield";
    default:
      return "";
  }
}

// The first branch that matches decides, so the classes with fields of their own must stay above
// the general test of parameters; below it, a store opened with an OpenType would lose its
// opened_by.
static EventService::Parameters Describe(const engine::Ref<UIWindowBase>& window) {
  std::string screen = window->GetScreenName();
  const std::string previous = PreviousScreenType();
  const engine::Ref<UIWindowParameters>& parameters = window->WindowParameters();
  // An account screen without its account fails this test as a whole and is tried against the
  // branches below.
  if (auto account = engine::As<UIPlayerAccountScreen>(window); account && account->PlayerAccount()) {
    const IDisplayablePlayerAccountInfo& player = *account->PlayerAccount();
    return {{"screen_type", screen},
            {"tab", ""},
            {"who", player.Id()},
            {"name", player.Nickname()},
            {"avatar", player.AvatarId()},
            {"avatar_frame", player.ProfileFrameId()},
            {"previous_screen_type", previous},
            {"open_type", ""}};
  } else if (engine::As<BoosterScreenUI>(window)) {
    // The only branch that doesn't return: it adds the booster type to the name and goes on to the
    // last return. A screen "Booster" with a type "Nitro" would go out as "BoosterNitro".
    auto own = engine::As<BoosterScreenUI::Parameters>(parameters);
    if (own && own->BoosterDefinition) screen += engine::NameOf(own->BoosterDefinition->BoosterType());
  } else if (engine::As<StoreScreenUIBase>(window)) {
    return {{"screen_type", screen},
            {"tab", ""},
            {"opened_by", OpenedBy(engine::As<StoreScreenBaseParameters>(parameters))},
            {"previous_screen_type", previous}};
  } else if (auto first = engine::As<SoftNotificationsRequestPopupUI>(window)) {
    return {{"screen_type", "NotificationCustomShort"},
            {"open_type", first->TriggerName()},
            {"tab", ""},
            {"previous_screen_type", ""}};
  } else if (auto later = engine::As<SoftNotificationRequestStartScreenPopupUI>(window)) {
    return {{"screen_type", "NotificationCustom"},
            {"open_type", later->TriggerName()},
            {"tab", ""},
            {"previous_screen_type", previous}};
  } else if (parameters && (parameters->OpenType || !parameters->PreviousScreenName.empty())) {
    EventService::Parameters values{{"screen_type", screen}, {"tab", ""}};
    // Not the same as previous_screen_type: this name is carried by the window's own parameters,
    // the type comes from the UI controller. The field is left out when the name is empty.
    if (!parameters->PreviousScreenName.empty()) {
      values.try_emplace("previous_screen", parameters->PreviousScreenName);
    }
    values.try_emplace("open_type", parameters->OpenType ? engine::NameOf(*parameters->OpenType) : "");
    values.try_emplace("previous_screen_type", previous);
    return values;
  }
  return {{"screen_type", screen}, {"tab", ""}, {"previous_screen_type", previous}, {"open_type", ""}};
}

void AnalyticScreenService::OnWindowShowing(const Window& window) {
  if (window->UIWindowType() != EUIWindowType::None) Send(EventsIds::ScreenShow, Describe(window));
}
void AnalyticScreenService::OnTabSelected(const Window& window) {
  if (window->UIWindowType() == EUIWindowType::None) return;
  Send(EventsIds::ScreenShow, {{"screen_type", window->GetScreenName()},
                               {"tab", window->GetSelectedTabName()},
                               {"previous_screen_type", PreviousScreenType()},
                               {"open_type", ""}});
}
void AnalyticScreenService::OnCustomShowing(const std::string& name) {
  Send(EventsIds::ScreenShow, {{"screen_type", name},
                               {"tab", ""},
                               {"previous_screen_type", PreviousScreenType()},
                               {"open_type", ""}});
}
void AnalyticScreenService::OnButtonPressed(const std::string& name) {
  Send(EventsIds::ButtonPressed, {{"button", name}});
}

}  // namespace Ortavia::Analytics::Velodash
