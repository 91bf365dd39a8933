// How far the next item is. When the bar is full, an ad gives it.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/scene/Calls.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
class ProgressBarWidget;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class FormattedLabel;
class RewardedButton;

class UnlockProgressScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    EUnlockableItemType itemType{};
    int itemId = 0;
    float startProgress = 0, finishProgress = 0;  // 1: the item is there
    engine::Action<EUnlockableItemType, int> OnAdsWatched,
        OnSkipped;              // one of them, for an item that is there
    engine::Action<> OnFinish;  // after them, once
  };

  engine::Ref<engine::SceneObject> progressPanel, unlockPanel;  // one is seen
  engine::Ref<UI::ProgressBarWidget> progressBar;
  engine::Ref<FormattedLabel> progressTxt;       // takes the percents
  engine::Ref<engine::SceneObject> oneMoreRace;  // seen when the next one fills the bar
  engine::Ref<engine::Image> rewardItemIcon;
  engine::Ref<engine::Text> rewardItemTxt;
  engine::Ref<UI::AnimatedButton> continueBtn, refuseBtn;
  engine::Ref<RewardedButton> recieveBtn;
  Sound::SoundItemID fillSound, unlockedSound, claimSound;
  engine::Calls onUnlock;  // the effects

  bool UnloadWindowWhenHidden() const override { return false; }

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  void ShowProgress(float progress);
  void OnFilled();
  void OpenUnlockPanel();
  void Continue();
  void NoThanks();
  void Claim(bool earned);

  engine::Ref<Parameters> windowParameters;  // until the player has decided
  engine::Ref<engine::Tween> filling_;
  REFLECTED(UnlockProgressScreenUI);
};

}  // namespace Ortavia::Velodash
