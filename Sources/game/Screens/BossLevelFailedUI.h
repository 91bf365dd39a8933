// A boss was too fast. The player races him again, or passes him over: for an ad, or just so.
#pragma once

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

/// What both looks share: the boss and his word, and the way to race him again.
class BossLevelFailedUIBase : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    engine::Action<> retry;
    bool isNearLoss = false;
  };
  engine::Ref<UI::AnimatedButton> retryBtn;
  engine::Ref<engine::Image> avatarImg, carImg;
  engine::Ref<engine::Text> headline, bossWord;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  /// Hides the window, then calls back; only the first choice counts.
  void Choose(engine::Action<> choice);

 private:
  void Retry();
  bool hasChosen_ = false;
  REFLECTED(BossLevelFailedUIBase);
};

class BossLevelFailedUI : public BossLevelFailedUIBase {
 public:
  struct Parameters : BossLevelFailedUIBase::Parameters {
    engine::Action<> skipped;
  };
  engine::Ref<RewardedButton> cancelBtn;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  void SkipBoss(bool earned);
  bool isOfferPresented_ = false;
  REFLECTED(BossLevelFailedUI);
};

class BossLevelFailedUINoReward : public BossLevelFailedUIBase {
 public:
  struct Parameters : BossLevelFailedUIBase::Parameters {
    engine::Action<> cancel;
  };
  engine::Ref<UI::AnimatedButton> cancelBtn;

 protected:
  void InitInternal() override;

 private:
  void Cancel();
  REFLECTED(BossLevelFailedUINoReward);
};

}  // namespace Ortavia::Velodash
