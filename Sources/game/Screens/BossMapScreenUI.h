// The bosses that are beaten, and those ahead. After a victory it shows the way from the one to the next.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/scene/Calls.h"
#include "engine/tasks/Routine.h"

namespace engine {
class Image;
class ScrollView;
class Sprite;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

class BossMapItem : public engine::Component {
 public:
  enum class EState : int { Defeated = 0, Locked = 1, Current = 2 };

  engine::Ref<engine::Image> avatarImg, avatarBeatenImg;
  engine::Ref<engine::Text> bossNameLabelUnlockedState, bossNameLabelLockedState, bossWordLabel;
  engine::Ref<engine::Text> rewardLabel, premiumRewardLabel;
  std::vector<engine::Ref<engine::SceneObject>> defeatedObjs, lockedObjs, currentObjs;
  std::vector<engine::Ref<engine::SceneObject>> currencyObjs, premiumCurrencyObjs;
  engine::Calls onUnlockEffect, onDefeatEffect;

  void SetAvatar(const engine::Ref<engine::Sprite>& avatar, const engine::Ref<engine::Sprite>& beaten);
  void SetName(const std::string& name);
  void ShowCurrencyMode(bool isShown);
  void ShowPremiumCurrencyMode(bool isShown);
  void SetReward(int amount);
  void SetPremiumReward(int amount);
  void SetState(EState state);
  // They end with the effect.
  engine::Task<> PlayDefeat() { return Play(onDefeatEffect); }
  engine::Task<> PlayUnlock() { return Play(onUnlockEffect); }

 private:
  engine::Task<> Play(const engine::Calls& effect);
  REFLECTED(BossMapItem);
};

class BossMapList : public engine::Component {
 public:
  engine::Ref<engine::ScrollView> scroll;
  engine::Ref<BossMapItem> itemPrefab;
  engine::Ref<engine::Transform> spawnPivot;

  const std::vector<engine::Ref<BossMapItem>>& SpawnedItems() const { return spawnedItems_; }
  BossMapItem& SpawnItem();
  /// Ends when it is in the middle, as far as the list's ends allow.
  engine::Task<> ScrollToItem(int index, float duration);
  void ScrollToItemInstantly(int index);
  void DeleteAllItems();

 private:
  std::vector<engine::Ref<BossMapItem>> spawnedItems_;  // as they were made; the list shows the last on top
  engine::Routine scrollRoutine;
  REFLECTED(BossMapList);
};

class BossMapScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    engine::Action<> UnlockAnimationCompleted;
    int defeatedBossIndex = 0;  // -1: the last one, after whom the row begins anew
  };
  static constexpr int CountOfItemsToSpawnBefore = 4, CountOfItemsToSpawnAfter = 4;

  float afterShowedDelay = 1, afterDefeatAnimDelay = 0, scrollToNewDuration = 0.25f;  // seconds
  float afterScrollToNewDelay = 0, afterUnlockNewDelay = 0;
  engine::Ref<BossMapList> bossList;
  Sound::SoundItemID defeatSound, unlockSound;

  /// The row repeats in both directions. There has to be a boss.
  static int GetBossIndexFromRelativeToCurrentIndex(int bossIndex);

  bool UnloadWindowWhenHidden() const override { return true; }

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  struct Range {
    int first, last;  // positions in the endless row
    int defeated;     // the card of the one who was just beaten
  };
  static Range CalculateBossIndexesForUIView(int defeatedBossIndex);
  void SpawnAndConfigureBossListItems(int defeatedBossIndex);
  engine::Routine ShowTheWay();
  void Finish();

  int currentlyDefeatedBossIndexInUIList = 0;
  REFLECTED(BossMapScreenUI);
};

}  // namespace Ortavia::Velodash
