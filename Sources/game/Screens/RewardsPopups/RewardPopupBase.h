// What all popups share that give something.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

struct RewardPopupParameters : UIWindowParameters {
  engine::Action<> OnRewardsGiven;  // in the same moment: what one save holds the other does, too
};

/// Gives its rewards once: when the player claims them, or else when the window goes, or the game ends.
class RewardPopupBase : public UIPopupWindowBase {
 public:
  engine::Ref<UI::AnimatedButton> buttonClose;  // claims
  Sound::SoundItemID soundRewardClaimed;

 protected:
  void InitInternal() override;
  void OnWindowHidden() override;
  void OnApplicationQuit() override { Claim(); }
  virtual void OnClaimClicked() = 0;

  /// Nothing after the first time. `times`: 2 for what an ad has doubled.
  void Claim(int times = 1);
  bool IsClaimed() const { return isClaimed_; }
  virtual void GiveRewards(int times) = 0;
  void LogWrongParameters() const;

 private:
  bool isClaimed_ = false;
  REFLECTED(RewardPopupBase);
};

}  // namespace Ortavia::Velodash
