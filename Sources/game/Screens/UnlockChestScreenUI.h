// A row of chests. The first is free, the others cost an ad each; in one of them is the item.
#pragma once

#include "Sources/game/RewardItems/RewardQueues.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/scene/Calls.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class RewardedButton;

/// What was in a chest.
class ChestRewardPanel : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> moneyRewardObj, itemRewardObj;  // one is seen
  engine::Ref<engine::Text> moneyTxt, itemTxt;
  engine::Ref<engine::Image> itemImg;
  void ShowReward(const ChestReward& reward);
  REFLECTED(ChestRewardPanel);
};

class ChestOpenableItem : public engine::Component {
 public:
  engine::Ref<UI::AnimatedButton> openFreeBtn;
  engine::Ref<RewardedButton> openAdsBtn;
  engine::Ref<engine::SceneObject> closedState, openedState;
  engine::Ref<ChestRewardPanel> rewardPanel;
  Sound::SoundItemID openChestSound;
  engine::Calls opened;  // the effects

  /// Tells who was opened, and whether for an ad.
  engine::Action<ChestOpenableItem&, bool> openCallback;
  bool IsOpened() const { return isOpened_; }
  void Close();
  void Open(const ChestReward& reward);
  void SetAdsMode(bool isForAds);

 protected:
  void OnCreate() override;

 private:
  void OnFreeClicked();
  void OnAdAnswered(bool earned);
  void SetOpened(bool isOpened);
  bool isOpened_ = false;
  REFLECTED(ChestOpenableItem);
};

class UnlockChestScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    EUnlockableItemType itemType{};  // the grand prize
    int itemId = 0;
    std::vector<ChestReward> rewardList;  // in the order in which they are found, whichever chests are taken
    engine::Action<const ChestReward&, EItemUnlockCurrencySource> onRewarded;
    engine::Action<> onFinish;  // once
  };

  float finishDelay = 0.5f;  // seconds after the last chest
  engine::Ref<engine::Image> prizeImg;
  engine::Ref<engine::Text> prizeTxt;
  engine::Ref<engine::SceneObject> prizeAhead, prizeWon;  // one is seen
  std::vector<engine::Ref<ChestOpenableItem>> chests;
  engine::Ref<UI::AnimatedButton> loseItBtn, continueBtn;  // the way on before and after the first chest
  engine::Calls onUnlock;                                  // the effects

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void OnChestOpened(ChestOpenableItem& chest, bool forAd);
  void ShowWhetherPrizeIsWon(bool isWon);
  void ShowWayOn();
  engine::Task<> IgnoreQuickTaps();
  void Finish();

  engine::Ref<Parameters> windowParameters;  // until the player goes on
  size_t CurentRewardIndex = 0;
  REFLECTED(UnlockChestScreenUI);
};

}  // namespace Ortavia::Velodash
