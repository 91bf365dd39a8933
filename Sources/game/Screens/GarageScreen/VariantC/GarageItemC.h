// The cells of the garage that is a tree of cars. Each sells its own item.
#pragma once

#include "Sources/game/Screens/GarageScreen/GarageGrid.h"
#include "Sources/game/Screens/GarageScreen/GarageOffer.h"

namespace Ortavia::UI {
class ProgressStickBar;
}

namespace Ortavia::Velodash {

class Arrows;
class RewardedButton;
struct SlotInfo;

/// An item that is unlocked can be had here: a car for money, all others for an ad. A locked one may lead to
/// where it is given out.
class GarageItemC : public GarageItem {
 public:
  engine::Ref<engine::Image> centeredIcon;  // in place of the icon once it is the player's; may be unset
  engine::Ref<engine::SceneObject> receiveGroup;  // holds what follows
  // Of each pair the first is seen while the cell is highlighted. Unset where a kind has no such thing.
  engine::Ref<RewardedButton> rewardedButton;
  engine::Ref<engine::SceneObject> rewardedButtonInactive;
  engine::Ref<UI::AnimatedButton> purchaseButton;
  engine::Ref<engine::SceneObject> purchaseButtonInactive;
  engine::Ref<UI::AnimatedButton> getButton;
  engine::Ref<engine::SceneObject> getButtonInactive;  // highlighted, but its source is closed just now
  std::vector<engine::Ref<engine::Text>> priceTexts;
  std::vector<engine::Ref<engine::SceneObject>> premiumPriceObjects;  // for cars that cost gems, too
  std::vector<engine::Ref<engine::Text>> premiumPriceTexts;
  std::vector<engine::Ref<engine::Text>> getTexts;    // where a locked item comes from
  engine::Ref<engine::SceneObject> unlockSourceText;  // says so without a button
  std::vector<engine::Ref<engine::SceneObject>> premiumStateObjects;
  std::vector<EUnlockSource> premiumUnlockSources{
      EUnlockSource::BattlePass, EUnlockSource::SpecialLevelChestReward, EUnlockSource::SpecialOffer,
      EUnlockSource::DailyDiscountsReward};

  void InitByPool() override;
  void Init(EUnlockableItemType type, int id) override;
  virtual void RefreshStatus();
  bool OffersAd() const;

 protected:
  void ToggleSelectedUIState(bool selected) override;
  virtual bool IsPremium() const;
  /// Nothing else of the cell.
  void ShowOnly(const engine::Ref<engine::SceneObject>& part);

 private:
  GarageOffer Offer() const { return {ItemType(), ItemID()}; }
  bool IsReadyToReceive() const;
  void ShowPrice();
  void UpdateReceiveButtons();
  void Purchase();
  void OnAdWatched(bool earned);
  void GoToSource();
  std::vector<bool> _initialActiveObjects;  // its children, as the template has them
  REFLECTED(GarageItemC);
};

class GarageItemCarC : public GarageItemC {
 public:
  engine::Ref<engine::SceneObject> availableDetailsIcon;
  engine::Ref<engine::Text> nameText;
  engine::Ref<UI::ProgressStickBar> carTierStars;
  engine::Ref<engine::SceneObject> comingSoon, empty;  // for places without a car
  engine::Ref<Arrows> activeArrows, inactiveArrows;    // the first lead on from a car that the player has

  void ShowCar();
  void ShowSlot(const SlotInfo& slot);
  void RefreshStatus() override;

 protected:
  bool IsPremium() const override;
  REFLECTED(GarageItemCarC);
};

}  // namespace Ortavia::Velodash
