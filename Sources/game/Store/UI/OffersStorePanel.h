// What the season sells: the deals of the day, and its items.
#pragma once

#include "Sources/game/Store/UI/SeasonOfferItems.h"
#include "Sources/game/Store/UI/StorePanelBase.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "engine/core/Subscriptions.h"
#include "engine/ui/ScrollView.h"

namespace Ortavia::Velodash::MonthlyEvent {
class EventInfoPanel;
}

namespace Ortavia::Velodash {

// Works with two kinds of card that report presses through callbacks carrying their own state;
// OnOfferClicked and OnDealClicked have the parameters those callbacks pass.
class OffersStorePanel final : public StorePanelBase {
 public:
  engine::Ref<SesonOfferStoreItem> offerItemTemplate;
  engine::Ref<SesonOfferLimitedDealsItem> limitedDealItemTemplate;
  engine::Ref<engine::Transform> offerItemList, limitedDealsItemList;
  engine::Ref<engine::SceneObject> noContentPanel, contentPanel;  // the one while the season downloads
  engine::Ref<engine::Text> starCounterText, eventTimerText, limitedOfferTimerText;
  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<MonthlyEvent::EventInfoPanel> eventInfoPanel;
  // Channels run from 0 to 1, so this is about 255, 75, 62 in bytes, fully opaque.
  engine::Color eventTimerTexColorUrgent{1, 0.294f, 0.243f, 1};  // of the last day

  void Init(const engine::Ref<StoreScreenUIBase>& storeScreen) override;
  void Dispose() override;

 protected:
  void FillProducts() override;

 private:
  using Offer = MonthlyEvent::OfferCardState;
  using Deal = MonthlyEvent::LimitedDealState;
  using Pivot = engine::Ref<engine::RectTransform>;

  void UpdateContent();
  void FillDeals();
  void ShowStars();
  void ShowTimeLeft(const std::string& text);
  void ShowTimeToNextDeals(const std::string& text);

  // A card also reports a press when it shows no price of its own, so the offer's action and
  // purchase type have to be looked at before anything is bought.
  void OnOfferClicked(const Offer& offer);
  void ShowStepOf(const Offer& offer);
  void Buy(const Offer& offer);
  // For a priced deal isPaid comes as true with the press. A deal for an ad comes with false on
  // the press and again with the ad's result, so false must not be taken for a purchase.
  void OnDealClicked(const Deal& deal, bool isPaid, const Pivot& pivot);
  void OnDealPurchased(int slotIndex);
  void OnInsufficientCurrency(const MonthlyEvent::InsufficientCurrencyEventArgs& shortage);

  engine::Ref<MonthlyEvent::DefaultMonthlyEvent> event_;
  std::vector<engine::Ref<SesonOfferStoreItem>> offers_;
  std::vector<engine::Ref<SesonOfferLimitedDealsItem>> deals_;
  engine::Ref<UITimerController> eventTimer_, dealsTimer_;
  engine::Subscriptions listens_;
  REFLECTED(OffersStorePanel);
};

}  // namespace Ortavia::Velodash
