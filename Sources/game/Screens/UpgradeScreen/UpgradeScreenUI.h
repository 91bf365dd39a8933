// Where one car gets better: in the garage, and in the pit stop between two races.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/tasks/Routine.h"

namespace engine {
class SelectionGroup;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
class CurrencyAnimatorBase;
class ProgressStickBar;
class RectProgressBar;
class SwitchButtonsGroup;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class CurrencyItemIndicatorBase;
class DetailsUpgradePanel;
class PitStopRenderScene;
class RenderSceneLoader;
class RewardedButton;
class SpecUpgradePanel;
class UpgradePrizePanel;

/// The rules are UpgradeCarHelper's. The 3D pit stop fills the window behind it; for a new tier the screen
/// hides until the car has changed there.
class UpgradeScreenUI : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {
    int CarID = 0;
    bool IsPitstopMode = false;  // between two races; what follows then shows the next screen
    engine::Action<> OnCarFullyUpgraded;
  };
  struct SpecViewsPair {
    ESpec Spec{};
    engine::Ref<SpecUpgradePanel> Panel;
    engine::Ref<DetailsUpgradePanel> DetailsPanel;
    engine::Ref<UI::RectProgressBar> ValueBar;  // against the best of all cars
    engine::Ref<engine::Text> ValueText;
    engine::Ref<engine::SceneObject> ValueDeltaHolder;  // seen when there is something to gain
    engine::Ref<engine::Text> ValueDeltaText;
    std::string ValueFormat = "{0}", ValueDeltaFormat = "+{0}";
    REFLECTED(SpecViewsPair);
  };

  std::vector<SpecViewsPair> specPanelPairs;
  std::vector<engine::Ref<engine::SceneObject>> pitstopModeObjects, garageCarUpgradeModeObjects;
  engine::Ref<RenderSceneLoader> pitStopSceneLoader;
  std::vector<engine::Ref<UI::AnimatedButton>> closeWindowButtons;
  engine::Ref<engine::Text> carTxt;
  engine::Ref<UpgradePrizePanel> prizePanel;
  engine::Ref<UI::ProgressStickBar> carProgress;
  engine::Ref<CurrencyItemIndicatorBase> currencyIndicator;
  engine::Ref<RewardedButton> rewardBtn;  // money for an ad, in the pit stop
  engine::Ref<UI::CurrencyAnimatorBase> rewardAnimator;
  int maxRewardedUseCount = 2;
  std::vector<engine::Ref<UI::ProgressStickBar>> currentCarTierStars, nextCarTierStars;
  engine::Ref<engine::SceneObject> availableNewDetailsIcon;
  engine::Ref<UI::SwitchButtonsGroup> tabGroup;
  std::vector<engine::Ref<engine::SceneObject>> pages;  // stages, details
  Sound::SoundItemID screenShowSound, buyUpgradeSound, carTierUpgradeSound, currencyAnimationSound;
  std::vector<engine::Ref<engine::SceneObject>> carTypeIndicators;  // by ECarType
  engine::Ref<engine::SceneObject> playSpecialMissionsTipLayout;

  /// The selected car when nobody said which.
  int CarID() const;
  bool IsPitstopMode() const;
  int CurrencyAmount() const;
  int PremiumCurrencyAmount() const;
  /// Unset while it isn't loaded.
  engine::Ref<PitStopRenderScene> RendScene() const;
  bool IsAutomaticRewardedAdEnabled() const;

  EPopupShowingContexts PopupContext() const override { return EPopupShowingContexts::CarUpgradeScreen; }
  bool UnloadWindowWhenHidden() const override { return false; }
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override;
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override;
  void Show(const engine::Ref<UIWindowParameters>& parameters = nullptr) override;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;
  void OnWindowHidden() override;

 private:
  void ShowPitStop();
  void LeavePitStop();
  void OnCloseClicked();
  void OnClickAnimationCompleted();
  void OnHiddenCallback();
  void TryShowCarOfferGarageB();

  void RefreshAll();
  void RefreshCarObject();
  void RefreshCarTier();
  void RefreshCarTierProgress();
  void RefreshCarUpgradePrizes();
  void RefreshSpecValues();
  void RefreshSpecPanels();
  void RefreshSpecPanel(const SpecViewsPair& row);
  void RefreshDetailsPanels();
  void RefreshDetailsPanel(const SpecViewsPair& row);
  void RefreshCurrencyIndicators();
  void CheckAvailableDetails();
  void SetPage(int index);
  int SpecValueTarget(ESpec spec, int current) const;

  const SpecViewsPair& RowOf(ESpec spec) const;
  void OnUpgradeClicked(ESpec spec);
  void OnUpgradeAdWatched(ESpec spec);
  /// False when the player can't pay.
  bool UpgradeSpec(ESpec spec, bool forceUpgrade);
  void OnSpecUpgraded();
  void PlayTierUpgrade();
  void OnCarTierFinish();
  void OnDetailClicked(ESpec spec);
  engine::Routine CheckAvailableRewardedAd();
  void OnRewardedAdWasViewed(bool earned);

  bool _isAdOfferWasPresented = false;
  int _currentRewardedUseCount = 0;
  bool _isPlayingCarTierUpgradeAnimation = false;
  int _currentTab = 0;
  bool areAdButtonsReady_ = false;
  engine::Routine _checkAvailableRewardedAd;
  engine::Subscription currencyChanges_;  // while it is open
  REFLECTED(UpgradeScreenUI);
};

}  // namespace Ortavia::Velodash
