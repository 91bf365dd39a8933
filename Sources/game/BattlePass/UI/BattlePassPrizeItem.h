// A stage in the list of the battle pass, with its two prizes.
#pragma once

#include "Sources/game/Parameters/BattlePassParameters.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Utils/ScrollRectAdvanced.h"
#include "engine/animation/Tween.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class BattlePassPrizeContentUIBase;
class BattlePassPrizeList;

/// The cell of a prize.
class BattlePassPrizeItem : public engine::Component {
 public:
  enum class EPrizeItemType : int { Free = 0, Premium = 1 };
  enum class EState : int {
    Locked = 0,  // ahead, or only for who has premium
    Unlocked = 1,
    Claimed = 2,
    LockedPurchased = 3,  // ahead, for who has premium
  };
  engine::Event<> OnCollectButtonClickAction;

  EPrizeItemType prizeItemType{};
  engine::Ref<UI::AnimatedButton> collectButton;
  // Each is seen in its state only; one may belong to several.
  std::vector<engine::Ref<engine::SceneObject>> lockedStateObjects, unlockedStateObjects, claimedStateObjects,
      lockedPurchasedStateObjects;
  engine::Ref<engine::Transform> prizeContentHolder;
  Sound::SoundItemID claimSound;

  void Init(const BattlePassPrizeSettings& prize, EState state);
  EState PrizeItemState() const { return currentState; }
  const BattlePassPrizeSettings& PrizeSettings() const { return battlePassPrizeSettings; }
  /// Shows that it was taken.
  void ClaimPrize();

 protected:
  void OnCreate() override;

 private:
  void SetState(EState state);
  void ShowPrize();
  void OnClicked();

  EState currentState{};
  BattlePassPrizeSettings battlePassPrizeSettings;
  std::map<std::string, engine::Ref<BattlePassPrizeContentUIBase>> spawnedContent_;  // by template
  engine::Ref<BattlePassPrizeContentUIBase> currentBattlePassPrizeContent;
  engine::Ref<engine::Tween> shaking_;
  REFLECTED(BattlePassPrizeItem);
};

/// One row of the list, which is used for one stage after another.
class BattlePassCombinedPrizeItem final : public ScrollRectItemContentBase {
 public:
  struct PrizeItemData final : engine::Object {
    explicit PrizeItemData(int stageIndex) : StageIndex(stageIndex) {}
    const int StageIndex;
  };

  engine::Ref<BattlePassPrizeItem> freePrizeItem, premiumPrizeItem;
  engine::Ref<engine::SceneObject> reachedState, lockedState;
  std::vector<engine::Ref<engine::Text>> stateNumberTextFields;  // of both
  engine::Ref<engine::SceneObject> prizeIcon;                    // in place of the first one's number
  Sound::SoundItemID showBattlePassPopupSound;

  void SetData(const engine::Ref<engine::Object>& data) override;
  void UnsetData() override { currentPrizeItemData = nullptr; }
  /// Shows how far the player has come by now.
  void Refresh();

 protected:
  void OnCreate() override;

 private:
  void OnFreePrizeClicked();
  void OnPremiumPrizeClicked();
  BattlePassPrizeList& List() const;
  engine::Ref<PrizeItemData> currentPrizeItemData;
  REFLECTED(BattlePassCombinedPrizeItem);
};

}  // namespace Ortavia::Velodash
