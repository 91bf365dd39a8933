// The prizes of a day's record, one over the other, and how far the player has climbed.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Callback.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class SceneObject;
class Text;
class Tween;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
}
namespace Ortavia::Velodash {
enum class ECurrencyType : int;
class RewardItemsUIContentConfig;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventRecordOfTheDay;
struct RecordOfTheDayChest;

/// One prize.
class UILiveOpsRecordOfTheDayRewardsSlotsItem : public engine::Component {
 public:
  enum class EState : int { Normal = 0, ReadyToOpen = 1, Opened = 2 };

  engine::Ref<UI::AnimatedButton> buttonCollect;
  engine::Ref<engine::Text> textRaceScore;  // what it takes
  engine::Ref<engine::Image> scoreImage;    // behind that
  engine::Color colorNormal, colorReady;
  engine::Ref<engine::Transform> rewards;
  engine::Ref<RewardItemsUIContentConfig> rewardsLook;
  engine::Ref<engine::SceneObject> gameObjectNormal, gameObjectReady, gameObjectOpened;  // one is seen
  Sound::SoundItemID _lockedSound;

  engine::Action<> ReadyClicked;

  void Show(const RecordOfTheDayChest& chest, EState state);

 protected:
  void OnCreate() override;

 private:
  void OnClicked();
  void Punch();
  EState _currentState = EState::Normal;
  engine::Ref<engine::Tween> punch_;
  REFLECTED(UILiveOpsRecordOfTheDayRewardsSlotsItem);
};

class RecordOfTheDayLadder : public engine::Component {
 public:
  using Slot = UILiveOpsRecordOfTheDayRewardsSlotsItem;

  ECurrencyType currencyType{};
  engine::Ref<engine::Text> amountText;
  engine::Ref<engine::Image> bar;        // its fill
  std::vector<engine::Ref<Slot>> slots;  // from below; what has no room isn't shown
  Sound::SoundItemID soundProgressChanged;
  float sliderAnimationDelay = 1, sliderAnimationDuration = 1;  // seconds

  /// A prize that the player can have.
  engine::Event<ECurrencyType, int> ReadyClicked;

  void Show(const LiveOpsEventRecordOfTheDay& event);

  /// Each prize has as much of the bar.
  struct Progress {
    float value = 0;  // 0 to 1
    float shown = 0;  // a little less between two prizes, so that nobody takes it for reached
  };
  static Progress GetProgress(const std::vector<RecordOfTheDayChest>& prizes, int amount);
  /// Where the preferences have what the bar showed last.
  static std::string_view ShownKey(ECurrencyType currencyType);

 private:
  void MoveBar(float from, float to);
  engine::Ref<engine::Tween> motion_;
  REFLECTED(RecordOfTheDayLadder);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
