// The next race is against a boss: who he is, and what he is worth.
#pragma once

#include "Sources/game/Level/BossBank.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class RewardedButton;

class BossUnlockScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    BossParameters boss;
    int rewardAmount = 0, premiumRewardAmount = 0;
    engine::Action<> onFinish;
  };
  engine::Ref<engine::Image> avatarImg, carImg;
  engine::Ref<engine::Text> bossName, bossWord, rewardTxt, premiumRewardTxt;
  engine::Ref<engine::SceneObject> rewardGroup, premiumRewardGroup;
  engine::Ref<UI::AnimatedButton> continueBtn;

  void Close() { Finish(); }

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void Finish();
  engine::Action<> onFinish_;  // once
  REFLECTED(BossUnlockScreenUI);
};

/// Where the configs want it, an ad leads to the race, and who doesn't watch one passes the boss over.
class BossUnlockScreenStartByRewardPanel : public engine::Component {
 public:
  engine::Ref<BossUnlockScreenUI> bossUnlockScreen;
  engine::Ref<UI::AnimatedButton> skipButton;
  engine::Ref<RewardedButton> adRewardButton;
  std::vector<engine::Ref<engine::SceneObject>> objectNeedToDisable;  // whose place it takes

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  void OnAdAnswered(bool earned);
  void SkipBossFight();
  bool isDecided_ = false;
  REFLECTED(BossUnlockScreenStartByRewardPanel);
};

}  // namespace Ortavia::Velodash
