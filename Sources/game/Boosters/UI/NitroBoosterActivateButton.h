// Fires the player's nitro.
#pragma once

#include "Sources/Common/Update/LayerComponent.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

enum class EBoosterType : int;
class BoosterTimerInfoProvider;
class NitroBoosterDefinition;
class RewardedButton;

/// Its object stays; the button below it comes and goes. Who has used up his charges may be offered more for
/// an ad.
class NitroBoosterActivateButton : public LayerComponent {
 public:
  engine::Ref<UI::AnimatedButton> activeNitroButton;
  engine::Ref<RewardedButton> getNitroRewardedButton;
  engine::Ref<engine::SceneObject> inactiveStateObject, activeStateObject;  // ready; while it burns
  engine::Ref<engine::Image> activeNitroProgressBar;                        // the time that is left
  std::vector<engine::Ref<engine::Text>> nitroBoosterChangesAmountTextFields;
  std::string chargesAmountFormat = "{0}";
  std::string nitroRewardedAmountFormat = "+{0}";
  engine::Ref<engine::Text> nitroRewardedAmount;
  engine::Ref<engine::SceneObject> mouseHint;  // for whose only finger drives

  /// What came of the ad.
  void OnRewardedAdEnded(bool rewarded);
  void UpdateObject(float) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  engine::Ref<NitroBoosterDefinition> Definition() const;
  static int Charges();
  bool IsOffered() const;
  void Enable();
  void Disable();
  void SetBurning(bool burning);
  void ShowCharges(int amount);
  void SetChargesShown(bool shown);
  void OfferAd();

  void OnClicked();
  void OnChargesAmountChanged(EBoosterType type, int amount);
  void OnEffectEnded(EBoosterType type);

  bool isButtonActive = false;  // the nitro that it fired burns
  bool isEnabled_ = false;
  bool IsRewardedEnabledToGainChargesDuringRace = false;
  bool rewardedADPresentationEventWasSent = false;
  engine::Ref<BoosterTimerInfoProvider> boosterTimerInfoProvider;
  engine::Subscriptions listens_;
  REFLECTED(NitroBoosterActivateButton);
};

}  // namespace Ortavia::Velodash
