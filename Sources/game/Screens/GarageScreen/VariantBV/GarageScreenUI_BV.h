// The garage as a shop: it also lists what the player may get, and how.
#pragma once

#include "Sources/game/Screens/GarageScreen/SellingGarageScreenUI.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/GaragePageBV.h"
#include "Sources/game/UI/Utils/RewardedButton.h"

namespace Ortavia::Velodash {

/// One large button says what can be done with the highlighted item.
class GarageScreenUI_BV : public SellingGarageScreenUI, public PremiumPriceBV {
 public:
  enum class EPage : int { Car = 0, Tire = 1, Skin = 2, Neon = 3 };

  engine::Ref<UI::AnimatedButton> selectItemPurchaseButton, selectItemSeasonPurchaseButton,
      selectItemPremiumPurchaseButton, selectItemGetFromEventButton;
  engine::Ref<RewardedButton> selectItemRewardedButton;
  engine::Ref<engine::Text> selectItemGetFromEventButtonText;
  std::vector<engine::Ref<engine::Text>> priceTexts;
  std::vector<engine::Ref<engine::SceneObject>> tooDearVeils;  // over prices that the player can't pay
  engine::Ref<engine::DragArea> buttonsArea;  // around all these: a drag that begins there scrolls the list

  // For the next visit only. Call them before the garage opens.
  void SetCarIDToShow(int carId) { _carIdToSetOnShow = carId; }
  void SetPageToShow(EPage page) { _pageToSetOnShow = page; }

  void Hide() override;
  using SellingGarageScreenUI::Hide;
  void SetPage(int index) override;

 protected:
  void InitInternal() override;
  engine::Task<> RebuildPages(engine::CancelToken token) override;
  void AutoSetPageAndScroll() override;
  void OnRebuilt() override;
  void OnTabSelected(int index) override;
  void OnItemSelected(EUnlockableItemType type, int id) override;
  void OnItemReceived(int id, EUnlockableItemType type, EUnlockSource source,
                      EItemUnlockCurrencySource currency) override;
  bool IsAdOffered() const override;

 private:
  GaragePageBV& PageAt(int index) const { return static_cast<GaragePageBV&>(*pages.at(size_t(index))); }
  GaragePageBV& ShownPage() const { return PageAt(tabGroup->SelectionIndex()); }
  GarageOffer HighlightedItem() const { return {ShownPage().ItemType(), ShownPage().SelectedId()}; }
  void HighlightWhatIsDriven();
  void SetupButtons();
  void OnMoneyChanged(int) {
    if (IsShown()) SetupButtons();
  }
  void UpdateTabAlerts();

  void NoteClickedItem() { clickedItem_ = HighlightedItem(); }
  void HandleSelectItemPurchaseButtonClicked();
  void HandleSelectItemGetButtonClicked();
  void HandleSelectItemRewardViewed(int ads);
  void OnPurchaseFailed(const GarageOffer& offer);
  void OnPurchasedInList(EUnlockableItemType type, int id, bool bought);

  std::optional<int> _carIdToSetOnShow;
  std::optional<EPage> _pageToSetOnShow;
  std::optional<GarageOffer> wanted_;  // money was short: who comes back with more finds it again
  GarageOffer
      clickedItem_;  // a button acts when its motion has ended, and another item may be highlighted then
  REFLECTED(GarageScreenUI_BV);
};

}  // namespace Ortavia::Velodash
