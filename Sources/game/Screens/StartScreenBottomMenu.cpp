/*
 * Runs the bottom menu of the start screen: which buttons are there, where they lead and which
 * carry a mark for something new. Init subscribes once, and until Dispose the events of deals,
 * purchases and months refresh the store's mark. The garage's mark is refreshed only by Show.
 */
#include "Sources/game/Screens/StartScreenBottomMenu.h"

#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/DailyQuests/UI/DailyQuestsBottomButton.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/Screens/GarageScreen/GarageScreenUI_B.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

REFLECT(StartScreenBottomMenu) {
  BASE(Component);
  FIELD(buttonsHolder);
  FIELD(storeButton);
  FIELD(garageButton);
  FIELD(dailyQuestsButton);
  FIELD(garageNewIndicator);
  FIELD(storeNewIndicator);
}

void StartScreenBottomMenu::Init() {
  // A repeated Init does nothing, so no handler is subscribed twice. Dispose resets the flag and
  // makes a new Init possible.
  if (std::exchange(inited, true)) return;
  using Menu = StartScreenBottomMenu;
  listens_.To<&Menu::OnStoreButtonClicked>(storeButton->Clicked, this);
  listens_.To<&Menu::OnGarageButtonClicked>(garageButton->Clicked, this);
  listens_.To<&Menu::UpdateStoreNewIndicator>(The::LiveEvents()->MonthlyEventLimitedDealsUpdated, this);
  listens_.To<&Menu::UpdateStoreNewIndicator>(The::LiveEvents()->MonthlyEventOffersViewed, this);
  listens_.To(The::LiveEvents()->MonthlyEventLimitedDealViewed,
              {this, [this](int) { UpdateStoreNewIndicator(); }});
  listens_.To(The::StoreEvents()->StoreProductPurchased,
              {this, [this](const auto&) { UpdateStoreNewIndicator(); }});
  // There may be no service for the monthly event; the store's mark then depends on the special
  // offers alone.
  if (const auto& months = The::MonthlyEventService()) {
    listens_.To<&Menu::UpdateStoreNewIndicator>(months->OnCurrentEventChanged(), this);
    listens_.To<&Menu::UpdateStoreNewIndicator>(months->OnCurrentEventContentReady(), this);
  }
}
void StartScreenBottomMenu::Dispose() {
  inited = false;
  listens_.Clear();
}

void StartScreenBottomMenu::Show(const StartScreenUI::Parameters& parameters) {
  // With neither store nor garage the whole menu is hidden, the daily quests button included, even
  // if quests are enabled.
  sceneObject().SetActive(parameters.isStoreAvailable || parameters.isGarageAvailable);
  storeButton->sceneObject().SetActive(parameters.isStoreAvailable);
  garageButton->sceneObject().SetActive(parameters.isGarageAvailable);
  dailyQuestsButton->sceneObject().SetActive(DailyQuestsManager::IsDailyQuestsEnabled());
  UpdateStoreNewIndicator();
  garageNewIndicator->SetActive(The::PlayerProfile()->IsAnyNotViewedItemInGarage());
}

// Tells whether the running season calls for a mark on the store. The checks go from the service
// to its event to the event's state, as each needs the one before.
static bool IsNeedEventIndicator() {
  const auto& months = The::MonthlyEventService();
  if (!months || !months->AvailableForPlayer()) return false;
  // Gives null for an event of another kind, which then gets no mark.
  const auto season = engine::As<MonthlyEvent::DefaultMonthlyEvent>(months->CurrentEvent());
  if (!season || season->State() != MonthlyEvent::MonthlyEventState::Active) return false;
  // The first visit to the store draws the season's deals.
  const bool wasInStore = season->IsOffersWasShown() || !season->GetLimitedDeals().empty();
  // Before the first visit the mark is on whatever the count. After it, new deals decide: 2 give a
  // mark, 0 give none.
  return !wasInStore || months->NewLimitedDealsCount() > 0;
}
void StartScreenBottomMenu::UpdateStoreNewIndicator() {
  const SpecialOffersPlayerData& offers = The::PlayerProfile()->SpecialOfferPlayerData();
  // Either source is enough, so viewing the special offers doesn't clear the mark while the season
  // still has something new.
  storeNewIndicator->SetActive(offers.IsAnyNotViewedSpecialOffersInStore() || IsNeedEventIndicator());
}

void StartScreenBottomMenu::OnStoreButtonClicked() { The::UIController()->ChangeScreenUIToStore(); }
void StartScreenBottomMenu::OnGarageButtonClicked() {
  auto parameters = engine::New<GarageScreenUI_B::Parameters>();
  // Tells the garage which screen the player came from.
  parameters->PreviousScreenName = "StartScreenUI";
  The::UIController()->ChangeScreenUIToGarage(parameters);
}

}  // namespace Ortavia::Velodash
