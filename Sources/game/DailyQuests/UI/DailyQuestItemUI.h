// One quest: what it asks for, how far it is, what it gives.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"

namespace Ortavia::UI {
class AnimatedButton;
class ProgressStickBar;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class DailyQuestItemUI : public engine::Component {
 public:
  enum class State : int { InProgress = 0, Collect = 1, Collected = 2 };
  engine::Event<const engine::Ref<DailyQuestItemUI>&> OnCollect;

  engine::Ref<UI::AnimatedButton> button;  // may be unset
  engine::Ref<engine::Text> titleText;
  std::vector<engine::Ref<engine::SceneObject>> carTypes;  // by ECarType
  engine::Ref<engine::Image> icon;
  // One of them is seen, as the quest says.
  engine::Ref<engine::SceneObject> stickBarProgressObject, textProgressObject;
  engine::Ref<UI::ProgressStickBar> progressStickBar;
  engine::Ref<engine::Text> progressText;
  std::string progressTextFormat = "{0:F1}/{1:F0}";  // so far, and the goal
  std::vector<engine::Ref<engine::SceneObject>> inProgressStateObject, collectStateObject,
      collectedStateObject;
  engine::Ref<engine::SceneObject> normalRarityObject, rareRarityObject, epicRarityObject;
  engine::Ref<engine::Transform> rewardContainer;
  Sound::SoundItemID collectSound;

  void SetQuest(int questID);
  int QuestID() const { return questID_; }
  void ReleaseRewardItemContent();

 protected:
  void OnCreate() override;

 private:
  void OnClicked();
  int questID_ = 0;
  REFLECTED(DailyQuestItemUI);
};

/// For developers, who switch it on: held for a moment, it completes the quest that it stands in.
class DailyQuestCompleteDebugWidget : public engine::Component,
                                      public engine::IPointerDown,
                                      public engine::IPointerUp {
 public:
  static constexpr float PointerDownTimeToCompleteQuest = 0.75f;  // seconds
  engine::Ref<engine::SceneObject> progressBarObject;
  engine::Ref<engine::Image> progressBarFill;

  void OnPointerDown(const engine::PointerEvent&) override { SetPressed(true); }
  void OnPointerUp(const engine::PointerEvent&) override { SetPressed(false); }

 protected:
  void OnCreate() override;
  void OnDisable() override { SetPressed(false); }
  void OnUpdate() override;

 private:
  void SetPressed(bool pressed);
  bool isPointerDown_ = false;
  float pointerDownTimer_ = 0;
  REFLECTED(DailyQuestCompleteDebugWidget);
};

}  // namespace Ortavia::Velodash
