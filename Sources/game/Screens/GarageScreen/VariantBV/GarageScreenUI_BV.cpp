/*
 * Runs the garage as a shop: it builds its pages when they are needed, chooses the page and car to
 * open with, and offers one way to get the highlighted item. SetupButtons works out that way from
 * the item and its offer, and is called again when the selection, the money or the page changes. A
 * failed purchase leaves its item in wanted_, and the next opening uses it unless a car or page
 * was asked for. Purchase buttons work in two steps: the click notes the item, and the end of the
 * animation buys it if it is still highlighted.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/GarageScreenUI_BV.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/core/Strings.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

using Type = EUnlockableItemType;

REFLECT(GarageScreenUI_BV) {
  BASE(SellingGarageScreenUI);
  FIELD(selectItemPurchaseButton);
  FIELD(selectItemSeasonPurchaseButton);
  FIELD(selectItemPremiumPurchaseButton);
  FIELD(selectItemRewardedButton);
  FIELD(selectItemGetFromEventButton);
  FIELD(selectItemGetFromEventButtonText);
  FIELD(priceTexts);
  FIELD(tooDearVeils);
  FIELD(premiumPriceTexts);
  FIELD(premiumPriceObjects);
  FIELD(buttonsArea);
}

void GarageScreenUI_BV::InitInternal() {
  using namespace RiruzuraVozav::PerformanceLogging;
  // The three buttons differ in looks and share their handlers; the handler asks the item itself
  // whether it is bought in the season.
  for (const auto& button :
       {selectItemPurchaseButton, selectItemSeasonPurchaseButton, selectItemPremiumPurchaseButton}) {
    button->Clicked.Subscribe<&GarageScreenUI_BV::NoteClickedItem>(this);
    button->ClickAnimationCompleted.Subscribe<&GarageScreenUI_BV::HandleSelectItemPurchaseButtonClicked>(
        this);
  }
  selectItemGetFromEventButton->ClickAnimationCompleted
      .Subscribe<&GarageScreenUI_BV::HandleSelectItemGetButtonClicked>(this);
  selectItemRewardedButton->Init(EAdPlacementType::GarageCustomization,
                                 Bind<&GarageScreenUI_BV::HandleSelectItemRewardViewed>(this), false);
  // The shown page is looked up at each event, not when subscribing, so the drag scrolls whichever
  // list is open.
  auto scrollBy = [this](void (ScrollView::*method)(const PointerEvent&)) {
    return Action<const PointerEvent&>(
        this, [this, method](const PointerEvent& event) { ((*ShownPage().scroll).*method)(event); });
  };
  buttonsArea->Pressed += scrollBy(&ScrollView::OnPointerDown);
  buttonsArea->DragBegan += scrollBy(&ScrollView::OnDragBegin);
  buttonsArea->Dragged += scrollBy(&ScrollView::OnDrag);
  buttonsArea->DragEnded += scrollBy(&ScrollView::OnDragEnd);
  // Either currency can change what the player can afford, so both lead to the same refresh.
  for (auto* money : {&The::CurrencyEvents()->PlayerCurrencyAmountChanged,
                      &The::LiveEvents()->MonthlyEventCurrencyAmountChanged})
    money->Subscribe<&GarageScreenUI_BV::OnMoneyChanged>(this);
  for (int i = 0; i < std::ssize(pages); ++i)
    PageAt(i).Purchased.Subscribe<&GarageScreenUI_BV::OnPurchasedInList>(this);
  // The scope lives to the end of the method, so it spans the base's setup.
  auto scope = PerformanceLogger::Begin(PerformanceLoggerKeys::InitGarageGrid);
  SellingGarageScreenUI::InitInternal();
}

void GarageScreenUI_BV::Hide() {
  // Else all windows go, and the game itself knows what comes next.
  const bool isLeft = The::UIController()->CurrentActiveScreenUI() == this;
  SellingGarageScreenUI::Hide();
  if (isLeft) The::UIController()->ShowStartScreenUI();
}

// ---- Pages ----

/// The others follow when they are opened.
Task<> GarageScreenUI_BV::RebuildPages(CancelToken token) {
  // All pages are marked, but just the shown one is rebuilt now. SetPage rebuilds each of the
  // others when it is opened.
  for (int i = 0; i < std::ssize(pages); ++i) PageAt(i).IsDirty = true;
  ShownPage().RebuildAll();
  ShownPage().sceneObject().SetActive(true);
  co_await NextFrame(Point::Update, token);
}

void GarageScreenUI_BV::SetPage(int index) {
  GaragePageBV& page = PageAt(index);
  // A page that is clean and already active is left as it is. One that was hidden gets its cells
  // filled again, and a dirty one is rebuilt.
  if (page.IsDirty || !page.sceneObject().ActiveSelf()) {
    page.sceneObject().SetActive(true);
    page.RebuildOrResetItems();
    page.recycableCells->UpdateObject(0);  // whether an ad is offered is asked of what is seen
  }
  SellingGarageScreenUI::SetPage(index);
}

void GarageScreenUI_BV::AutoSetPageAndScroll() {
  // Taken out whether or not it is used, so it serves one opening.
  const std::optional<GarageOffer> wanted = std::exchange(wanted_, {});
  // A car or page that was asked for goes first, and an item received in the meantime is no longer
  // wanted.
  if (wanted && !wanted->IsReceived() && !_carIdToSetOnShow && !_pageToSetOnShow) {
    if (wanted->itemType == Type::Car) {
      SetCarIDToShow(wanted->itemId);
    } else {
      // The cast needs EPage and EUnlockableItemType to number the kinds alike. For anything but a
      // car the page is opened, and the item's id isn't used.
      SetPageToShow(EPage(wanted->itemType));
    }
  }
  // The page request is used up even when a car request wins. The car's id stays for OnRebuilt,
  // which highlights the car and then clears it.
  const std::optional<EPage> page = std::exchange(_pageToSetOnShow, {});
  if (_carIdToSetOnShow) {
    OpenPage(int(EPage::Car), *_carIdToSetOnShow);
  } else if (page) {
    SetPage(int(*page));
    ReportPage(int(*page));
  } else {
    SellingGarageScreenUI::AutoSetPageAndScroll();
  }
}

void GarageScreenUI_BV::OnRebuilt() {
  // The car is highlighted first, because SetupButtons reads the highlighted item.
  if (auto car = std::exchange(_carIdToSetOnShow, {})) PageAt(int(EPage::Car)).SelectItemForced(*car);
  SetupButtons();
  UpdateTabAlerts();
}

/// What was only looked at is let go.
void GarageScreenUI_BV::OnTabSelected(int index) {
  SellingGarageScreenUI::OnTabSelected(index);
  HighlightWhatIsDriven();
  OnRebuilt();
}
void GarageScreenUI_BV::HighlightWhatIsDriven() {
  // The page's own SelectedId is the highlight, while that of its ItemData is the player's choice
  // in the profile. This sets the first back to the second on all pages, hidden ones too.
  for (const Ref<GaragePage>& page : pages) page->SelectItem(page->ItemData().SelectedId());
}
void GarageScreenUI_BV::UpdateTabAlerts() {
  // A tab and its page share the same index.
  for (int i = 0; i < std::ssize(pages); ++i) tabGroup->EnableAlertedIcon(i, PageAt(i).HasAnyNewItems());
}

void GarageScreenUI_BV::OnItemSelected(Type type, int id) {
  // A hidden page can change its selection too, and the buttons speak of the shown page alone.
  if (type == ShownPage().ItemType()) SetupButtons();
  SellingGarageScreenUI::OnItemSelected(type, id);
  UpdateTabAlerts();
}

void GarageScreenUI_BV::OnItemReceived(int id, Type type, EUnlockSource source,
                                       EItemUnlockCurrencySource currency) {
  SellingGarageScreenUI::OnItemReceived(id, type, source, currency);
  if (type != Type::Car) return;
  ShowCarUnlockPopup(id);
  HighlightWhatIsDriven();  // the car came with paint or wheels of its own
}

bool GarageScreenUI_BV::IsAdOffered() const {
  // Only the shown page is asked; an ad on another tab doesn't count.
  return std::ranges::any_of(ShownPage().SpawnedItems(), &IGarageElementBV::IsAdOfferActive);
}

// ---- What can be done with the highlighted item ----

void GarageScreenUI_BV::SetupButtons() {
  const GarageOffer item = HighlightedItem(), offer = GarageOffer::Of(item.itemType, item.itemId);
  const Currency cost = offer.Cost();
  // A locked item is either given or sold, never both, and a sold one gets its button by currency.
  // A locked item that costs 500 of Money and isn't premium shows "500" and the plain purchase
  // button; if premium, the premium button takes its place. A received item gets none of these,
  // and a received car gets the pitstop button.
  const bool isLocked = !item.IsReceived(),
             isGiven = isLocked && UnlockCommonHelper::IsSpecialBuyMethodForItem(item.itemType, item.itemId),
             isSold = isLocked && !isGiven, forMoney = isSold && cost.Type == ECurrencyType::Money,
             forAds = isSold && cost.Type == ECurrencyType::AdsWatches,
             isPremium = UnlockCommonHelper::IsPremium(item.itemType, item.itemId);
  SetTexts(priceTexts, std::to_string(cost.Value));
  WriteGems(offer);
  SetSeen(tooDearVeils,
          isSold && !UnlockCommonHelper::IsEnoughCurrencyToPurchase(offer.itemType, offer.itemId).isEnough);
  // Without a caption the old text stays.
  if (auto caption = UnlockCommonHelper::TryGetLocaleByUnlockType(item.itemType, item.itemId))
    selectItemGetFromEventButtonText->SetValue(Upper(caption->GetLocalizedText()));
  if (forAds) {
    // Each kind of item has its own ad placement, so the one given in InitInternal is replaced
    // before the button is seen.
    selectItemRewardedButton->Place = GarageOffer::AdPlacement(item.itemType);
    selectItemRewardedButton->SetRequiredAdsAmount(cost.Value, offer.AdWatches(),
                                                   The::PlayerProfile()->AdsSkipTicketAmount());
  }
  SetSeen(pitstopButton, !isLocked && item.itemType == Type::Car);
  SetSeen(selectItemPurchaseButton, forMoney && !isPremium);
  SetSeen(selectItemPremiumPurchaseButton, forMoney && isPremium);
  SetSeen(selectItemSeasonPurchaseButton, isSold && cost.Type == ECurrencyType::MonthlyEventCurrency &&
                                              UnlockCommonHelper::IsSeason(item.itemType, item.itemId));
  SetSeen(selectItemRewardedButton, forAds);
  // A given item that nothing gives at the moment shows no button at all.
  SetSeen(selectItemGetFromEventButton, isGiven && item.IsGivenNow());
}

void GarageScreenUI_BV::HandleSelectItemPurchaseButtonClicked() {
  const GarageOffer item = HighlightedItem();
  // On its way out it has dressed the car on the track already.
  if (!IsShown() || GarageOffer::IsGarageCovered() || item != clickedItem_) return;
  const GarageOffer offer = GarageOffer::Of(item.itemType, item.itemId);
  if (offer.IsReceived()) return;  // tapped once more while it was being bought
  if (UnlockCommonHelper::IsSeason(offer.itemType, offer.itemId)) {
    // The answer comes through a callback, so the offer is captured by value: the local one may be
    // gone by then. Other purchases tell their result at once.
    offer.PurchaseInSeason({this, [this, offer](bool bought) {
                              if (!bought) OnPurchaseFailed(offer);
                            }});
  } else if (!offer.TryPurchase()) {
    OnPurchaseFailed(offer);
  }
}
void GarageScreenUI_BV::OnPurchaseFailed(const GarageOffer& offer) {
  SetupButtons();
  // Noted before the player is told, so it is in place wherever the message leads.
  wanted_ = offer;
  offer.TellShortage();
}
void GarageScreenUI_BV::OnPurchasedInList(Type type, int id, bool bought) {
  // Success needs nothing here. A failure is remembered as in OnPurchaseFailed, but without
  // telling the shortage from here.
  if (bought) return;
  SetupButtons();
  wanted_ = {type, id};
}

void GarageScreenUI_BV::HandleSelectItemGetButtonClicked() {
  const GarageOffer item = HighlightedItem();
  // Ids of 0 and below lead nowhere.
  if (IsShown() && !GarageOffer::IsGarageCovered() && item.itemId > 0)
    GarageOffer::Of(item.itemType, item.itemId).GoWhereItIsGiven();
}

void GarageScreenUI_BV::HandleSelectItemRewardViewed(int ads) {
  if (ads == 0) return;
  const GarageOffer item = HighlightedItem(), offer = GarageOffer::Of(item.itemType, item.itemId);
  // The ads must be counted before the purchase is tried: if the price is 3 and 2 were watched,
  // this one completes it. If it is still short, the purchase fails quietly, and the save keeps
  // the count.
  offer.CountAds(ads);
  offer.TryPurchase();
  The::PlayerProfile()->Save();
  // The item may have been received or its ad count changed, so the tiles are made anew.
  RebuildAll();
}

}  // namespace Ortavia::Velodash
