// A secret box opens. Its rewards may be doubled for an ad.
#pragma once

#include "Sources/game/RenderScene/RewardChestRenderScene.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::UI {
class AnimatedButton;
class CurrencyAnimatorBase;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

enum class EAdPlacementType : int;
class CurrencyItemIndicatorBase;
class RenderSceneLoader;
class RewardItemPreview;
class RewardedButton;

/// Only shows what is won: the player has it already, and gets it once more when he has watched the ad.
class SecretBoxScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    std::vector<RewardItem> rewards, laterRewards;  // the player has both; the later ones are in other boxes
    engine::Action<> onDoubled;                     // the player has earned them once more
  };
  /// The tile of one kind of reward.
  struct RewardItemPreviewData {
    ERewardItemType rewardItemType{};
    EBoosterType boosterType{};  // counts for boosters only
    engine::Ref<RewardItemPreview> preview;
    engine::Ref<UI::CurrencyAnimatorBase> currencyAnimator;  // to its counter; none: nothing flies
    bool IsFor(const RewardItem& reward) const {
      return reward.RewardItemType == rewardItemType &&
             (rewardItemType != ERewardItemType::Booster || reward.BoosterType == boosterType);
    }
    REFLECTED(RewardItemPreviewData);
  };

  std::vector<RewardItemPreviewData> _rewardItemPreviewDatas;
  engine::Ref<CurrencyItemIndicatorBase> _playerCurrencyIndicator, _playerBoosterIndicatorShield,
      _playerBoosterIndicatorNitro,     // each is seen when the box holds some
      _playerPremiumCurrencyIndicator;  // unset where no box holds gems
  engine::Ref<RenderSceneLoader> _secretBoxLoader;
  engine::Ref<engine::Transform> _rewardItemPreviewContainer;
  engine::Ref<UI::AnimatedButton> _continueButton;
  engine::Ref<RewardedButton> _doubleRewardsButton;
  engine::Ref<engine::SceneObject> _saluteObject;
  RewardChestRenderScene::ERewardChestType _chest = RewardChestRenderScene::ERewardChestType::Big;
  Sound::SoundItemID _secretBoxOpenSound, _rewardDoubleSound, _rewardClaimedSound;
  // Seconds: until the lid is heard, from the opening to the move, from there to the rewards, to the buttons.
  float _openSoundDelay = 1.5f, _moveSecretBoxDelay = 2.11f, _showRewardDelay = 0.5f, _showButtonsDelay = 1;
  engine::Vec2 _movedBoxPosition{0};  // makes room for the rewards
  float _movedBoxScale = 0.5f;
  int _mostIcons = 15;  // that fly, of each kind

 protected:
  virtual EAdPlacementType AdPlacement() const;
  /// Without this box and the later ones.
  virtual int AmountBefore(const CurrencyItemIndicatorBase& counter) const;
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  std::vector<engine::Ref<CurrencyItemIndicatorBase>> Counters() const;
  CurrencyItemIndicatorBase* CounterOf(const RewardItem& reward) const;
  int SumFor(const CurrencyItemIndicatorBase& counter, const std::vector<RewardItem>& rewards) const;
  int SumFor(const CurrencyItemIndicatorBase& counter) const {
    return SumFor(counter, _windowParameters->rewards);
  }
  void ShowBox();
  engine::Task<> OpenBox();
  void ShowRewards();
  void ShowButtons(bool show);
  void OnContinueClicked();
  void OnAdAnswered(bool earned);
  engine::Task<> Leave();

  engine::Ref<Parameters> _windowParameters;
  std::vector<engine::Ref<RewardItemPreview>> _rewardItemPreviews;
  int _times = 1;  // how often the player has got them
  bool _isSecretBoxOpened = false;
  bool hasChosen_ = false;  // how to go on
  REFLECTED(SecretBoxScreenUI);
};

}  // namespace Ortavia::Velodash
