// What a mission asks for and gives, before the player goes there.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace engine {
// Declares the popup that introduces a mission, with a shared base and one final class for each
// mode. The base handles the prize and the start button, while a mode supplies only its goal field
// and ShowGoal. The level given in the parameters must match the mode of the window class.
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class RewardItemsUIContentConfig;
class SpecialLevelConfig;
class ZombieCounter;

class SpecialLevelStartScreenUIBase : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    // Both references must be set, as they are dereferenced when the parameters are applied.
    engine::Ref<Velodash::SpecialLevelConfig> SpecialLevelConfig;
    engine::Ref<Velodash::RewardItemsUIContentConfig> RewardItemsUIContentConfig;
  };
  engine::Ref<engine::SceneObject> mainPrizePanel;  // off without a prize
  engine::Ref<engine::Transform> mainPrizesHolder;
  engine::Ref<UI::AnimatedButton> startButton;

  // The window outlives its hiding, so ApplyWindowParameters has to refresh everything that
  // depends on the mission.
  bool UnloadWindowWhenHidden() const override { return false; }

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  virtual void ShowGoal(const SpecialLevelConfig& specialLevelConfig) = 0;

 private:
  void OnStartButtonClicked();
  REFLECTED(SpecialLevelStartScreenUIBase);
};

class ZombieModeLevelStartScreenUI final : public SpecialLevelStartScreenUIBase {
 public:
  engine::Ref<ZombieCounter> zombieCounter;

 protected:
  void ShowGoal(const SpecialLevelConfig& specialLevelConfig) override;
  REFLECTED(ZombieModeLevelStartScreenUI);
};

class MilitaryBaseModeLevelStartScreenUI final : public SpecialLevelStartScreenUIBase {
 public:
  engine::Ref<engine::Text> targetToDestroyGoalTextField;

 protected:
  void ShowGoal(const SpecialLevelConfig& specialLevelConfig) override;
  REFLECTED(MilitaryBaseModeLevelStartScreenUI);
};

}  // namespace Ortavia::Velodash
