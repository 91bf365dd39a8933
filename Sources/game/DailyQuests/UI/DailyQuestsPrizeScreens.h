// The prizes of the daily quests come out of their chests.
#pragma once

#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/RenderScene/RewardChestRenderScene.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class RenderSceneLoader;

/// A chest that opens at a touch. Without its scene, or without a picture of the prize, it goes on all the
/// same: nobody could leave it otherwise.
class DailyPrizeScreenBase : public UIScreen {
 public:
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;
  engine::Ref<RenderSceneLoader> renderSceneLoader;
  engine::Ref<UI::AnimatedButton> continueButton;
  engine::Ref<engine::SceneObject> tapToContinueTextObject;
  engine::Ref<engine::Transform> rewardContainer;
  float rewardShowDuration = 2;  // seconds
  Sound::SoundItemID openSound;

  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }

 protected:
  void InitInternal() override;
  virtual RewardChestRenderScene::ERewardChestType ChestType() const = 0;
  virtual engine::Task<> Open() = 0;
  /// Unset until the scene is there.
  engine::Ref<RewardChestRenderScene> Chest() const;
  /// And hides the screen after a while.
  engine::Task<> ShowReward(std::optional<RewardItem> reward, Objects toggled);

 private:
  void ShowChest();
  void OnContinueClicked();
  bool isOpened_ = false;
  REFLECTED(DailyPrizeScreenBase);
};

/// For all quests of a day.
class DailyQuestsChestScreenUI final : public DailyPrizeScreenBase {
 public:
  float delayBeforeShowReward = 0.5f;        // seconds
  Objects objectsToToggleAfterOpeningChest;  // on or off

 protected:
  RewardChestRenderScene::ERewardChestType ChestType() const override {
    return RewardChestRenderScene::ERewardChestType::Medium;
  }
  engine::Task<> Open() override;
  REFLECTED(DailyQuestsChestScreenUI);
};

class DailyDeckCard : public engine::Component {
 public:
  engine::Ref<UI::AnimatedButton> button;
  engine::Ref<engine::SceneObject> rewardContainerObject, cardObject;  // its face and its back
  float flipDuration = 0.3f;                                           // seconds

  engine::Event<const engine::Ref<DailyDeckCard>&> Chosen;
  engine::Vec2 InitialPosition() const { return initialPosition; }
  void SetRewardItem(const RewardItem& reward);
  /// Turns it over.
  void Flip();
  void SetCanBeChosen(bool can);

 protected:
  void OnCreate() override;

 private:
  engine::Vec2 initialPosition{0};
  REFLECTED(DailyDeckCard);
};

/// For quest points: nine cards, of which the player picks one. What it holds was drawn and given when the
/// screen opened.
class DailyQuestsDeckScreenUI final : public DailyPrizeScreenBase {
 public:
  engine::Ref<engine::SceneObject> titleText, chestModeObject;
  engine::Ref<engine::RectTransform> cardsCenter;
  std::vector<engine::Ref<DailyDeckCard>> cards;  // nine
  // In seconds, each after what is named before it.
  float delayBeforeSpawnCards = 0.5f, delayBeforeShowCards = 0.5f, delayBeforeHideCards = 2,
        delayBeforeShuffling = 0.4f, shufflingDuration = 0.8f, delayAfterChoosing = 1;
  Objects objectToToggleAfterChoosing;  // on or off
  Sound::SoundItemID cardSound;         // of those that turn

  void Show(const engine::Ref<UIWindowParameters>& parameters) override;

 protected:
  void InitInternal() override;
  void OnWindowShown() override;
  RewardChestRenderScene::ERewardChestType ChestType() const override {
    return RewardChestRenderScene::ERewardChestType::Wheel;
  }
  engine::Task<> Open() override;

 private:
  engine::Task<> Shuffle();
  void FlipCards();
  void MoveCards(bool together);
  void OnCardChosen(const engine::Ref<DailyDeckCard>& card);
  engine::Task<> ShowChosen();

  bool isChestMode = true;
  std::optional<RewardItem> selectedReward;
  REFLECTED(DailyQuestsDeckScreenUI);
};

}  // namespace Ortavia::Velodash
