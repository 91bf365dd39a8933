/*
 * Runs the screen of daily offers and the calendar of bought days below one set of player data.
 * Show refreshes both and subscribes to the daily events, Hide and OnDisable undo that, and
 * OnWindowShown either tours the main prize once or scrolls to the current day. An offer got by
 * video or by purchase ends in PresentRewards, which opens the rewards popup and, if a day was
 * gained, starts PresentCurrentDay to move the calendar on. Days are counted from 1 in the
 * player's data but from 0 in days_, hence the many "day - 1".
 */
#include "Sources/game/DailyDiscounts/UI/DailyDiscountsScreenUI.h"

#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"
#include "Sources/game/DailyDiscounts/UI/DailyDiscountOfferItemUI.h"
#include "Sources/game/DailyDiscounts/UI/DailyDiscountsRewardsPopupUI.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Screens/CarUnlockScreenUI.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/Screens/ScreenShortcuts.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Store/UI/PurchaseFailure.h"
#include "Sources/game/UI/Utils/CarSpecValuePanel.h"
#include "Sources/game/UI/Utils/InfoOverlayUI.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "Sources/game/UI/Utils/ScrollUtilities.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

// Both the window condition and the item source below ask this, so an item never points to a
// screen that would refuse to open. No manager counts as closed.
static bool CanBeOpened() {
  const Ref<DailyDiscountsManager>& discounts = The::DailyDiscountsManager();
  return discounts && discounts->IsDailyDiscountsAvailable() && discounts->IsTimeSyncedWithServer();
}
// Takes the addresses of the two functions and not their results: this runs during static
// initialisation, when there is no manager to ask yet.
static const WindowCondition condition(&TypeOf<DailyDiscountsScreenUI>, &CanBeOpened);

// Type and ID of the item are ignored: the answer is the same for whatever this source may give.
static const struct DailyDiscountsItems final : ItemSource {
  DailyDiscountsItems() : ItemSource(EUnlockSource::DailyDiscountsReward) {}
  bool IsActive(EUnlockableItemType, int) const override { return CanBeOpened(); }
  LocalizedText Label() const override { return LocalizedText("purchase", "Offer"); }
  void GoThere(EUnlockableItemType, int, EPopupShowingContexts) const override {
    The::UIController()->ChangeScreenUITo<DailyDiscountsScreenUI>();
  }
} items;

REFLECT(DailyDiscountsDayRewardItemUI) {
  BASE(Component);
  FIELD(collectedStateObject);
  FIELD(collectFX);
  FIELD(dayLabel);
}
REFLECT(DailyDiscountsScreenUI) {
  BASE(UIScreen);
  FIELD(timerLabel);
  FIELD(totalDaysPurchasedText);
  FIELD(calendarTitle);
  FIELD(calendarProgressStickBar);
  FIELD(calendarScrollRect);
  FIELD(daysRewardsContainer);
  FIELD(mainPrizeInfoOverlay);
  FIELD(mainPrizeInfoCarNameText);
  FIELD(mainPrizeInfoCarImage);
  FIELD(mainPrizeInfoSpecPanel);
  FIELD(offerItems);
  FIELD(messageTemplate);
}

// Returns a reference into the profile, so an assignment through it changes the player's record at
// once; Save() is still needed afterwards.
static DailyDiscountsPlayerData& Progress() { return The::PlayerProfile()->DailyDiscountsPlayerData(); }

// The base class chose the name; the time told here is the one left until the offers are reset.
int64_t DailyDiscountsResetTimerUI::TimeLeftToAvailableLevelsReset() const {
  return The::DailyDiscountsManager()->TimeLeftToOffersReset();
}

void DailyDiscountsScreenUI::InitInternal() {
  UIScreen::InitInternal();
  resetTimerUI = New<DailyDiscountsResetTimerUI>(timerLabel);
  // These subscriptions are not kept in listens_, so StopListening leaves them in place and they
  // are made here and not in each Show.
  for (const Ref<DailyDiscountOfferItemUI>& item : offerItems) {
    item->RewardVideoWasViewed.Subscribe<&DailyDiscountsScreenUI::OnRewardVideoWasViewed>(this);
    item->PurchaseButtonClicked.Subscribe<&DailyDiscountsScreenUI::OnPurchaseButtonClicked>(this);
  }
}

void DailyDiscountsScreenUI::Show(const Ref<UIWindowParameters>& parameters) {
  UIScreen::Show(parameters);
  resetTimerUI->Enable();
  UpdateOffers(true);
  // Cleared first, so that a second Show without a Hide between doesn't leave each handler
  // subscribed twice.
  listens_.Clear();
  listens_.To(The::DailyEvents()->DailyDiscountsOffersWereReset, {this, [this] { UpdateOffers(true); }});
  // Claiming keeps the same offers, so only their state is refreshed; a reset passes true to have
  // the rewards updated as well.
  listens_.To(The::DailyEvents()->DailyDiscountsOfferRewardsClaimed,
              {this, [this](int) { UpdateOffers(false); }});
  ShowCalendar();
}
void DailyDiscountsScreenUI::OnWindowShown() {
  UIScreen::OnWindowShown();
  ShowMainPrize();
  // Reads the old flag and sets it in one step. It is saved before the tour starts, so a tour that
  // is cut short doesn't come again. Otherwise the count of days serves as an index: with 3 days
  // received, index 3 is day 4, the next one to win.
  if (std::exchange(Progress().mainPrizeWasPresented, true)) {
    ScrollToDay(Progress().totalDaysPurchased, 1).Forget();
  } else {
    The::PlayerProfile()->Save();
    PresentMainPrize().Forget();
  }
}
void DailyDiscountsScreenUI::Hide() {
  StopListening();
  UIScreen::Hide();
}
void DailyDiscountsScreenUI::OnDisable() {
  StopListening();
  UIScreen::OnDisable();
}
void DailyDiscountsScreenUI::StopListening() {
  // Hide and OnDisable both come here, so this has to bear being run twice, and also before
  // InitInternal has made the timer.
  if (resetTimerUI) resetTimerUI->Disable();
  listens_.Clear();
}

// ---- The offers ----

void DailyDiscountsScreenUI::UpdateOffers(bool needUpdateRewards) {
  const auto& offers = The::DailyDiscountsParameters()->dailyDiscountOffers;
  for (size_t i = 0; i < offerItems.size(); ++i) {
    // Cards and offers are matched by position. With 3 cards and 2 offers the third card is
    // hidden; offers beyond the last card are not shown.
    if (i < offers.size()) {
      offerItems[i]->SetOffer(*offers[i], needUpdateRewards);
    } else {
      offerItems[i]->sceneObject().SetActive(false);
    }
  }
  totalDaysPurchasedText->SetValue(std::to_string(Progress().totalDaysPurchased));
  // Drawing the offers counts as having viewed them, after a reset or claim too, as long as the
  // screen listens.
  The::DailyDiscountsManager()->SetOffersViewed();
}

void DailyDiscountsScreenUI::OnRewardVideoWasViewed(int offerID) {
  const auto* offer = Progress().GetActiveOfferData(offerID);
  // The offers may have been reset, or this one collected, while the video was playing; then
  // nothing is given.
  if (!offer || offer->isCollected) return;
  // Loops over a copy, because giving a reward runs code elsewhere and the loop must not depend on
  // the offer's own list staying as it is.
  for (const RewardItem& reward : std::vector(offer->rewards))
    RewardItemExtensions::TryGiveReward(reward, ERewardItemSource::DailyDiscounts, 1);
  // CompleteOffer runs before the popup opens, and its result says whether the calendar gained a
  // day.
  PresentRewards(offerID, The::DailyDiscountsManager()->CompleteOffer(offerID));
}

void DailyDiscountsScreenUI::OnPurchaseButtonClicked(int offerID) {
  const auto offer = The::DailyDiscountsParameters()->GetDailyDiscountOfferConfigByID(offerID);
  // Shared with the callback, which keeps the input blocked until the store answers.
  auto block = std::make_shared<WindowInputBlock>(this);
  // Remembered to see later whether the purchase brought a day: 4 before and 5 after moves the
  // calendar, 4 and 4 shows the rewards only.
  const int days = Progress().totalDaysPurchased;
  The::StoreProductManager()->PurchaseProduct(
      offer->productName, {this, [this, offer, block, days](bool isBought) mutable {
                             // Released before anything else, so that the popup or the message
                             // doesn't open under a blocked input.
                             block.reset();
                             if (isBought)
                               return PresentRewards(offer->ID(), Progress().totalDaysPurchased > days);
                             ExplainPurchaseFailure(
                                 *The::StoreProductManager()->GetProduct(offer->productName), messageTemplate,
                                 transform());
                           }});
}

void DailyDiscountsScreenUI::PresentRewards(int offerID, bool isDayReceived) {
  auto parameters = New<DailyDiscountsRewardsPopupUI::Parameters>();
  if (const auto* offer = Progress().GetActiveOfferData(offerID)) parameters->Rewards = offer->rewards;
  The::UIController()->ShowPopupInCurrentContext<DailyDiscountsRewardsPopupUI>(parameters);
  // Must follow the opening of the popup: PresentCurrentDay waits until the popups are gone, and
  // with none open yet it would start the calendar at once.
  if (isDayReceived) PresentCurrentDay().Forget();
}

// ---- The calendar ----

void DailyDiscountsDayRewardItemUI::SetDay(int number, bool isCollected) {
  dayLabel->SetValue(std::to_string(number));
  SetCollectedState(isCollected);
}
// Switches the mark only; the effect that goes with a newly won day is triggered by
// PresentCurrentDay.
void DailyDiscountsDayRewardItemUI::SetCollectedState(bool isCollected) {
  collectedStateObject->SetActive(isCollected);
}

void DailyDiscountsScreenUI::ShowCalendar() {
  const int received = Progress().totalDaysPurchased,
            all = DailyDiscountsManager::NumberOfDailyPurchaseRewardDays();
  std::vector<RewardItem> rewards = The::DailyDiscountsManager()->DailyPurchaseRewards();
  // From here on the list has exactly one entry for each day: with 10 stored and 7 in the
  // calendar, the last three are dropped.
  rewards.resize(size_t(all));  // the config may have become shorter
  days_.clear();
  for (const auto& view : RewardItemContentUIBase::Show(
           *daysRewardsContainer, *The::DailyDiscountsParameters()->dayRewardItemsUIContentConfig, rewards)) {
    days_.push_back(view->Get<DailyDiscountsDayRewardItemUI>());
    // The view is already in days_, so the size is its number counted from 1. With 2 days
    // received, 1 and 2 are marked and 3 is not.
    days_.back()->SetDay(int(days_.size()), int(days_.size()) <= received);
  }
  ShowProgress(received);
  if (days_.empty()) return;
  // The last day carries the main prize; its view opens the info overlay only if it has a button.
  if (const auto mainPrize = days_.back()->Get<UI::AnimatedButton>())
    mainPrizeInfoOverlay->SetInfoButton(mainPrize);
}

void DailyDiscountsScreenUI::ShowProgress(int received) {
  const int all = DailyDiscountsManager::NumberOfDailyPurchaseRewardDays();
  // Also called from PresentCurrentDay, so the bar and the title change together. The title
  // switches when the last day is in: 6 of 7 still invites, 7 of 7 congratulates.
  calendarProgressStickBar->SetValue(received, all);
  calendarTitle->SetLocalizedText(received < all
                                      ? LocalizedText("buy_a_day_win_a_day", "Buy a day, win a day")
                                      : LocalizedText("nice_haul", "Nice haul!"));
}

Task<> DailyDiscountsScreenUI::ScrollToDay(int index, float seconds) {
  // Needed before the clamp, whose upper bound would be -1 for an empty calendar.
  if (days_.empty()) co_return;
  // Callers may pass an index past the end: once all 7 days are received, index 7 becomes 6, the
  // last day.
  const auto& day = days_[size_t(std::clamp(index, 0, int(days_.size()) - 1))];
  co_await UI::ScrollUtilities::ScrollToElementByXCoroutine(this, calendarScrollRect,
                                                            day->Get<RectTransform>(), seconds);
}

static bool IsCar(const RewardItem& reward) {
  return reward.RewardItemType == ERewardItemType::UnlockableItem &&
         reward.ItemType == EUnlockableItemType::Car;
}

void DailyDiscountsScreenUI::ShowMainPrize() {
  const std::vector<RewardItem>& rewards = The::DailyDiscountsParameters()->data.dailyPurchaseRewards;
  // If the last reward is no car, the overlay's texts and picture stay untouched.
  if (rewards.empty() || !IsCar(rewards.back())) return;
  const Ref<Car> car = The::CarBank()->GetItemT(rewards.back().ItemID);
  if (!car) return;
  mainPrizeInfoCarNameText->SetValue(car->data.carName);
  // The highest entry in the list gives the picture, so a car needs at least one tier.
  const CarTier& tier = *car->tiers.back();
  mainPrizeInfoCarImage->sprite = Assets::Get<Sprite>(tier.icon.Address());
  mainPrizeInfoSpecPanel->SetCar(car->ID());
}

Routine DailyDiscountsScreenUI::PresentMainPrize() {
  {
    // Blocks the input only for the scroll. The braces end it before the overlay opens, since the
    // player has to be able to close that.
    const WindowInputBlock block(this);
    co_await ScrollToDay(DailyDiscountsManager::NumberOfDailyPurchaseRewardDays() - 1, 2);
  }
  Completion<> isClosed;
  // Subscribed before the overlay is shown, so its closing can't be missed, and kept in a local so
  // that it lasts until the routine ends.
  const Subscription closed =
      mainPrizeInfoOverlay->FadeOutIsFinished.Subscribe({this, [isClosed] { isClosed.Set(); }});
  mainPrizeInfoOverlay->ShowOverlay();
  co_await isClosed;
  const WindowInputBlock block(this);
  co_await ScrollToDay(0, 1);
}

Routine DailyDiscountsScreenUI::PresentCurrentDay() {
  const int day = Progress().totalDaysPurchased;
  // Day and reward are taken before the first wait, so the whole presentation speaks of the same
  // day even if the player's data changes meanwhile. The day has to be at least 1, which holds
  // when one was just received.
  const RewardItem reward = The::DailyDiscountsManager()->DailyPurchaseRewards()[size_t(day) - 1];
  {
    const WindowInputBlock block(this);
    Completion<> arePopupsGone;
    The::UIController()->Popups().ExecuteActionAfterAllPopupsWillBeShown(
        {this, [arePopupsGone] { arePopupsGone.Set(); }});
    co_await arePopupsGone;
    co_await ScrollToDay(day - 1, 1);
    ShowProgress(day);
    // ShowProgress has just filled the bar up to this day. Its newest stick is now squeezed to
    // zero width and grows back within half a second; for day 3 that is index 2.
    Transform& stick = calendarProgressStickBar->SpawnedItems()[size_t(day) - 1]->transform();
    stick.SetLocalScale(Vec3(0, 1, 1));
    co_await Tween::Scale(stick, 1, 0.5f)->SetEase(Ease::Linear)->Ended();
    if (day <= std::ssize(days_)) {  // a reward may have no picture
      days_[size_t(day) - 1]->SetCollectedState(true);
      days_[size_t(day) - 1]->collectFX->TriggerShow();
    }
    co_await Delay(0.25, TimeFlow::Unscaled);
  }
  // Nothing is granted here, only shown: a car gets its own unlock screen, anything else the usual
  // popup. Both open after the input block has ended.
  if (IsCar(reward)) {
    auto car = New<CarUnlockScreenUI::Parameters>();
    car->CarId = reward.ItemID;
    UIHelper::ShowCarUnlockScreenInCurrentContext(car);
  } else {
    auto parameters = New<DailyDiscountsRewardsPopupUI::Parameters>();
    parameters->Rewards = {reward};
    The::UIController()->ShowPopupInCurrentContext<DailyDiscountsRewardsPopupUI>(parameters);
  }
}

}  // namespace Ortavia::Velodash
