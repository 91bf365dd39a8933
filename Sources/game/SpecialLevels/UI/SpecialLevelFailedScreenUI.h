// A mission was lost. The player tries again for an ad or tickets, or goes on.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
class ProgressBarWidget;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class RewardedButton;
class SpecialLevelConfig;

class SpecialLevelFailedScreenUIBase : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    int TargetsLeft = 0;
    engine::Action<> OnRetry, OnContinue;  // one of them, when the window has gone
    engine::Ref<Velodash::SpecialLevelConfig> SpecialLevelConfig;
  };
  engine::Ref<UI::AnimatedButton> tapToContinueButton;
  engine::Ref<RewardedButton> retryButton;

 protected:
  void InitInternal() override;
  void OnWindowShown() override;
  void OnWindowHidden() override;

 private:
  void Leave();
  void OnRetryAnswered(bool earned);
  bool _isRetrying = false;
  REFLECTED(SpecialLevelFailedScreenUIBase);
};

class MilitaryBaseModeLevelFailedScreenUI final : public SpecialLevelFailedScreenUIBase {
 public:
  engine::Ref<engine::Text> headline;
  engine::Ref<engine::Text> targetsLeftText;      // counts down to what was left
  engine::Ref<UI::ProgressBarWidget> targetsBar;  // fills with those that were hit
  float countDownTime = 1.5f;                     // seconds

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  void ShowTargetsLeft(int left);
  int numberOfTargets_ = 0;
  REFLECTED(MilitaryBaseModeLevelFailedScreenUI);
};

}  // namespace Ortavia::Velodash
