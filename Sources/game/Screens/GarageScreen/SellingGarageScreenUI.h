// A garage that also sells what it shows.
#pragma once

#include "Sources/game/Screens/GarageScreen/GarageScreenUI.h"

namespace Ortavia::UI {
class CurrencyAnimator;
}

namespace Ortavia::Velodash {

class PlayerCurrencyIndicator;
class RewardedButton;

/// What is received while it is open, is listed and highlighted at once.
class SellingGarageScreenUI : public GarageScreenUI {
 public:
  // Coins for an ad. The group is hidden, and nothing shows it.
  engine::Ref<engine::SceneObject> rewardedGroup;
  engine::Ref<RewardedButton> rewardedButton;
  engine::Ref<engine::Text> rewardCurrencyTxt;  // may be unset
  engine::Ref<PlayerCurrencyIndicator> currencyIndicator;
  engine::Ref<UI::CurrencyAnimator> rewardAnimator;
  Sound::SoundItemID currencyAnimationSound;

  void Show(const engine::Ref<UIWindowParameters>& parameters = nullptr) override;
  /// Reports tell once a visit of what can be had for an ad.
  void SetPage(int index) override;

  /// It shows the new car in a scene of its own; the preview goes on after it.
  void ShowCarUnlockPopup(int carId);

 protected:
  void InitInternal() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnPitstopButtonClicked() override;

  /// Something on the page that is seen can be had for an ad.
  virtual bool IsAdOffered() const = 0;
  virtual void OnItemReceived(int id, EUnlockableItemType type, EUnlockSource, EItemUnlockCurrencySource);

 private:
  static int GiftAmount();
  void OpenUpgradeScreenAfterClick();
  void OnLevelCompleted(bool isSuccessfully);
  void OnGiftEarned(bool earned);
  std::optional<WindowInputBlock> clickBlock_;
  bool _isAdOfferWasPresented = false;
  engine::Subscriptions whileEnabled_;
  REFLECTED(SellingGarageScreenUI);
};

}  // namespace Ortavia::Velodash
